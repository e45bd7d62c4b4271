// What the account service takes; it says the same again for whoever asks it.

export function isEmail(text: string): boolean {
  return /^\s*[^\s@]+@[^\s@]+\s*$/.test(text);
}

export function isPassword(text: string): boolean {
  return text.length >= 8;
}
