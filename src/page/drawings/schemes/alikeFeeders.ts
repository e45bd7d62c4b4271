// On paper a panel of many groups has one column for those that are alike: one for each would be too small to read.
import type { Feeder } from '../../../core/refrigeration/electrical/electrical.ts';

export interface ShownFeeder extends Feeder {
  /** Groups that the column stands for. */
  alike: number;
}

/** Columns that a sheet has room for. */
const MOST_COLUMNS = 9;

export function gatheredFeeders(feeders: readonly Feeder[]): ShownFeeder[] {
  const groups: Feeder[][] = [];
  for (const feeder of feeders) {
    const last = groups.at(-1);
    const isAlike = feeders.length > MOST_COLUMNS && last && ratingsOf(last[0]!) === ratingsOf(feeder);
    if (isAlike) last.push(feeder);
    else groups.push([feeder]);
  }
  return groups.map(asOne);
}

/** All that stands in the column of a feeder, without its numbers. */
function ratingsOf({ tag: _tag, load: _load, title, contactor, drive, ...ratings }: Feeder): string {
  return JSON.stringify([title.replace(LAST_NUMBER, ''), contactor?.ac3, drive?.short, ratings]);
}

const LAST_NUMBER = /\d+$/;

function asOne(group: readonly Feeder[]): ShownFeeder {
  const [first, last] = [group[0]!, group.at(-1)!];
  if (group.length === 1) return { ...first, alike: 1 };
  const { contactor, drive } = first;
  return {
    ...first,
    alike: group.length,
    tag: `${first.tag}…${last.tag}`,
    load: `${first.load.split('…')[0]}…${last.load.split('…').at(-1)}`,
    title: `${first.title}–${LAST_NUMBER.exec(last.title)?.[0] ?? ''}`.replace(/–$/, ''),
    ...(contactor && { contactor: { ...contactor, tag: `${contactor.tag}…${last.contactor!.tag}` } }),
    ...(drive && { drive: { ...drive, tag: `${drive.tag}…${last.drive!.tag}` } }),
  };
}
