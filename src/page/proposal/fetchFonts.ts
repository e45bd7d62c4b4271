import './fonts.css';

/** Fetches what most proposals are set in. A font that comes later has the browser set every line once more. */
export async function fetchFonts(): Promise<void> {
  const fonts = [400, 500, 600, 700].map((weight) => document.fonts.load(`${weight} 1em Onest`, 'Цена, kW'));
  const figures = [500, 600].map((weight) => document.fonts.load(`${weight} 1em "Barlow Condensed"`, '1'));
  await Promise.all([...fonts, ...figures]);
}
