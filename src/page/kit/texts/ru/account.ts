// Sign-in, the account and what the program may send.

export const account = {};
