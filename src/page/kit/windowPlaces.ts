// Several windows of one browser share its storage. Each has a place of its own there, which no other window takes as
// long as it is open; what it leaves there waits for a later one.

/** Far more than anybody has windows. The first is that of a browser with one window. */
export const PLACES: readonly number[] = Array.from({ length: 20 }, (_, i) => i + 1);

/** Where the place of this tab is noted, so that it has the same one after a reload. */
const TAB_KEY = 'kelvora:place';
/** A page that is loaded anew may have to wait for the end of its former self. */
const RELOAD_MS = 1000;

/** The key of a place for what a browser with one window keeps under `key`. */
export function placeKey(key: string, place: number): string {
  return place === 1 ? key : `${key}:${place}`;
}

/** Gives this window a place: the one that it had, else the first free one of those `wanted`. */
export async function takePlace(wanted: readonly number[]): Promise<number> {
  try {
    const former = Number(sessionStorage.getItem(TAB_KEY));
    const isBack =
      PLACES.includes(former) && (await hold(former, { signal: AbortSignal.timeout(RELOAD_MS) }));
    if (isBack) return former;
    for (const place of wanted) {
      if (!(await hold(place, { ifAvailable: true }))) continue;
      sessionStorage.setItem(TAB_KEY, String(place));
      return place;
    }
  } catch {
    // A browser that keeps nothing for a page has no drafts to be mixed up either.
  }
  return PLACES[0]!;
}

/** The places of the open windows. */
export async function takenPlaces(): Promise<ReadonlySet<number>> {
  const { held = [] } = await navigator.locks.query();
  const names = new Set(held.map(({ name }) => name));
  return new Set(PLACES.filter((place) => names.has(lockOf(place))));
}

/** Runs something as long as no window can take this place; nothing when one has it. */
export function inFreePlace<Result>(place: number, run: () => Promise<Result>): Promise<Result | undefined> {
  return navigator.locks.request(lockOf(place), { ifAvailable: true }, async (lock) =>
    lock ? run() : undefined,
  );
}

/** Whether this window has the place from now on. */
function hold(place: number, options: LockOptions): Promise<boolean> {
  return new Promise((answer) => {
    const untilTheEnd = (lock: Lock | null) => {
      answer(lock !== null);
      return lock ? new Promise(() => {}) : undefined;
    };
    navigator.locks.request(lockOf(place), options, untilTheEnd).catch(() => answer(false));
  });
}

function lockOf(place: number): string {
  return `kelvora:window ${place}`;
}
