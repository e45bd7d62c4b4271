// The terms as large figures of the first sheet.

/** A large number with its unit over a caption; without a number the caption stands alone. */
export interface CoverFact {
  v?: string;
  unit?: string;
  k: string;
}

/** These words belong to the unit together with the next one: "45 рабочих дней". */
const KINDS_OF_DAYS = 'рабочих|календарных|банковских';
const FACT = new RegExp(`^(\\S*\\d\\S*)\\s+((?:(?:${KINDS_OF_DAYS})\\s+)?\\S*[^\\s,])(,?)\\s*(.*)$`, 's');

/** Terms with their captions as facts. An emptied one is no promise. */
export function termFacts(...terms: (readonly [text: string, caption: string])[]): CoverFact[] {
  return terms.filter(([text]) => text.trim() !== '').map(([text, caption]) => splitFact(text, caption));
}

/** "6–8 недель с момента предоплаты" as a fact: "6–8", "недель", "срок с момента предоплаты". */
function splitFact(text: string, caption: string): CoverFact {
  const [, v, unit, comma, rest] = FACT.exec(text.trim()) ?? [];
  if (v === undefined || unit === undefined) return { k: `${caption}: ${text.trim()}` };
  return { v, unit, k: rest ? `${caption}${comma} ${rest}` : caption };
}
