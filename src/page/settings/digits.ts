/** The digits of what was typed or pasted, "ИНН 7707 083893" too. */
export function digitsOf(text: string, most?: number): string {
  return text.replace(/\D/g, '').slice(0, most);
}
