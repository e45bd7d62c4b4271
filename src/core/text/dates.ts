// Moments as the user reads them, in the time zone of his computer.

const DAY_MS = 86_400_000;

const WHEN = new Intl.DateTimeFormat('ru-RU', {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
});
const TIME = new Intl.DateTimeFormat('ru-RU', { hour: '2-digit', minute: '2-digit' });
const DAY = new Intl.DateTimeFormat('ru-RU', { day: 'numeric', month: 'short' });
const DAY_OF_YEAR = new Intl.DateTimeFormat('ru-RU', { day: 'numeric', month: 'short', year: 'numeric' });

const LONG = new Intl.DateTimeFormat('ru-RU', { day: 'numeric', month: 'long', year: 'numeric' });

/** A day in words, for documents: 14 января 2026 г. */
export function longDate(day: Date): string {
  return LONG.format(day);
}

/** A day as proposals write it: 14 января 2026. */
export function proposalDate(day: Date): string {
  return longDate(day).replace(/\s*г\.$/, '');
}

/** The same time of day that many days later, also where the clocks change in between. */
export function daysLater(day: Date, days: number): Date {
  const later = new Date(day);
  later.setDate(day.getDate() + days);
  return later;
}

/** Date and time in full: 14.01.2026, 23:50. */
export function fmtWhen(ms: number): string {
  return WHEN.format(ms);
}

/** A day that a record names, "2026-12-08" as "08.12.2026". */
export function dayText(isoDay: string): string {
  return isoDay.split('-').reverse().join('.');
}

/** A moment of the past as seen now: "сегодня 09:05", "вчера 23:50", "3 мар.", "3 мар. 2025 г.". */
export function fmtRelative(ms: number, now: number = Date.now()): string {
  // Days between two midnights are an hour longer or shorter when the clocks change.
  const days = Math.round((midnight(now) - midnight(ms)) / DAY_MS);
  if (days === 0) return `сегодня ${TIME.format(ms)}`;
  if (days === 1) return `вчера ${TIME.format(ms)}`;
  const sameYear = new Date(ms).getFullYear() === new Date(now).getFullYear();
  return (sameYear ? DAY : DAY_OF_YEAR).format(ms);
}

function midnight(ms: number): number {
  return new Date(ms).setHours(0, 0, 0, 0);
}
