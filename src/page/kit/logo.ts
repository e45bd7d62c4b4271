// The logo, drawn once for dark and once for light ground: a cube that is warm above and cold below, and
// the name in the outlines of the page's own font.

const LEADING_LETTERS =
  'M122 94.2V25.8H138.1V53.9L162.6 25.8H180.7L155.2 53.9L182.6 94.2H163.8L144.3 64.4L138.1 71.2V94.2ZM213.9 95.5Q206.6 95.5 200.6 92.6Q194.6 89.7 191.1 83.7Q187.5 77.8 187.5 68.8V66.8Q187.5 58.2 190.9 52.6Q194.3 46.9 200.1 44Q205.9 41.2 212.9 41.2Q225.5 41.2 231.9 47.7Q238.3 54.2 238.3 66.6V72H201.8Q202 76.3 203.7 79Q205.4 81.7 208.1 83Q210.8 84.2 213.9 84.2Q218.5 84.2 221.1 82.8Q223.6 81.4 224.5 78.9H237.4Q235.8 87.1 229.6 91.3Q223.5 95.5 213.9 95.5ZM213.4 52.5Q210.5 52.5 207.9 53.4Q205.3 54.4 203.6 56.6Q202 58.8 201.9 62.6H224.7Q224.7 58.6 223.1 56.4Q221.6 54.1 219.1 53.3Q216.6 52.5 213.4 52.5ZM265 94.8Q258.9 94.8 255 93.3Q251.1 91.7 249.3 87.8Q247.4 83.8 247.4 76.4V25.8H261.4V74.5Q261.4 79.4 262.8 81.3Q264.2 83.1 268.4 83.1Q269.5 83.1 270.3 83.1Q271.1 83 271.9 82.9V94.5Q271.1 94.6 270 94.7Q268.8 94.8 267.5 94.8Q266.2 94.8 265 94.8ZM296.9 94.2 275 42.4H290.6L304.2 77.6L316.6 42.4H330.8L310.9 94.2Z';
const TRAILING_LETTERS =
  'M361.1 95.5Q354 95.5 348 92.6Q342 89.7 338.5 83.8Q335 77.8 335 68.8V66.8Q335 58.4 338.5 52.7Q342 47 348 44.1Q354 41.2 361.1 41.2Q368.3 41.2 374.3 44.1Q380.2 47 383.7 52.7Q387.3 58.4 387.3 66.8V68.8Q387.3 77.6 383.7 83.6Q380.2 89.5 374.3 92.5Q368.3 95.5 361.1 95.5ZM361.1 83.7Q364.7 83.7 367.4 82Q370 80.3 371.5 76.9Q373 73.5 373 68.8V66.8Q373 62.5 371.5 59.4Q370 56.3 367.4 54.6Q364.7 52.9 361.1 52.9Q357.5 52.9 354.8 54.6Q352.2 56.3 350.7 59.4Q349.2 62.5 349.2 66.8V68.8Q349.2 73.7 350.7 77Q352.2 80.3 354.8 82Q357.5 83.7 361.1 83.7ZM395.9 94.2V42.4H408.7V49.7Q409.6 47.7 411.5 45.8Q413.4 43.8 416.1 42.5Q418.8 41.2 422 41.2Q423.8 41.2 424.9 41.4Q426.1 41.6 426.7 41.7V54Q425.9 53.6 424.3 53.3Q422.6 52.9 420.3 52.9Q416.6 52.9 414.3 54.4Q412 56 410.9 58.5Q409.8 61 409.8 64V94.2ZM449.8 95.5Q444.3 95.5 440.4 93.3Q436.5 91.2 434.4 87.5Q432.3 83.7 432.3 79.1Q432.3 71.3 437 67.3Q441.7 63.3 451.1 63.3H466.2V61Q466.2 56.1 464 54.2Q461.7 52.3 457.2 52.3Q453.2 52.3 451.3 53.6Q449.5 54.9 449.3 57.3H435.3Q435.6 52.7 438.2 49.1Q440.8 45.4 445.8 43.3Q450.7 41.2 457.7 41.2Q464.5 41.2 469.6 43.2Q474.6 45.2 477.4 49.6Q480.3 54.1 480.3 61.6V81Q480.3 85.1 480.4 88.2Q480.6 91.3 481 94.2H467.8Q467.5 92.3 467.4 91.1Q467.3 89.9 467.3 87.9Q465.1 91.1 460.9 93.3Q456.6 95.5 449.8 95.5ZM454.3 85.2Q457.5 85.2 460.2 84Q463 82.8 464.6 80.5Q466.2 78.1 466.2 74.7V72.4H453.8Q450.3 72.4 448.4 74.1Q446.6 75.8 446.6 78.5Q446.6 81.5 448.5 83.3Q450.4 85.2 454.3 85.2Z';

interface LogoTone {
  /** Keeps the gradients of both logos apart on one page. */
  id: string;
  outline: string;
  lettering: string;
  accent: string;
}

export const LOGO_ON_DARK = logo({ id: 'dark', outline: '#0D1117', lettering: '#FFFFFF', accent: '#4FB3EA' });
export const LOGO_ON_LIGHT = logo({
  id: 'light',
  outline: '#FFFFFF',
  lettering: '#0E1B2C',
  accent: '#2E9BDA',
});

function logo({ id, outline, lettering, accent }: LogoTone): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 483.9 120" role="img" aria-label="Kelvora">
<defs>
${gradient(`logo-${id}-top`, ['#ED6A1E', '#F6A56C', '#FBD9BC'])}
${gradient(`logo-${id}-left`, ['#F59A5C', '#F6CDA8', '#A9D8F3', '#2E9BDA', '#006AA2'])}
${gradient(`logo-${id}-right`, ['#E0631F', '#D9A27C', '#5DAEDF', '#006AA2', '#0B4F7A'])}
</defs>
<g transform="translate(-6 0)" stroke="${outline}" stroke-width="3" stroke-linejoin="round">
<path fill="url(#logo-${id}-top)" d="M60 6 106.8 33 60 60 13.2 33Z"/>
<path fill="url(#logo-${id}-left)" d="M13.2 33 60 60V114L13.2 87Z"/>
<path fill="url(#logo-${id}-right)" d="M106.8 33 60 60V114L106.8 87Z"/>
</g>
<path fill="${lettering}" d="${LEADING_LETTERS}"/>
<path fill="${accent}" d="${TRAILING_LETTERS}"/>
</svg>`;
}

function gradient(id: string, colours: string[]): string {
  const stops = colours.map(
    (colour, i) => `<stop offset="${i / (colours.length - 1)}" stop-color="${colour}"/>`,
  );
  return `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops.join('')}</linearGradient>`;
}
