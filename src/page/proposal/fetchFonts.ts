import './fonts.css';
import { kpLook } from './looks.ts';

/**
 * Fetches what the text is set in, in the look with this id. A font has a file for each script and for rare signs; one
 * that comes later has the browser set every line once more.
 */
export async function fetchFonts(text: string, look?: string): Promise<void> {
  const { vars } = kpLook(look);
  const signs = [...new Set(text)].join('');
  const fetched = (weight: number, font: string) => document.fonts.load(`${weight} 1em ${vars[font]}`, signs);
  await Promise.allSettled([
    ...[400, 500, 600, 700].map((weight) => fetched(weight, '--k-f')),
    ...[500, 600].map((weight) => fetched(weight, '--k-fn')),
  ]);
}
