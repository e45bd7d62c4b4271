// Texts about Russian norms and prices, which are shown in Russian whatever the language.

export const onlyRussian = {};
