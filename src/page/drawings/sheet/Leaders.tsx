import { Leader } from './Leader.tsx';
import { type LeaderRoom, type LeaderText, placeLeaders } from './leaderPlaces.ts';

/** All leaders of a drawing, each where nothing else is written. */
export function Leaders({ leaders, ...room }: LeaderRoom & { leaders: readonly LeaderText[] }) {
  return placeLeaders(leaders, room).map((leader) => (
    <Leader key={`${leader.x} ${leader.y} ${leader.lines[0]}`} {...leader} />
  ));
}
