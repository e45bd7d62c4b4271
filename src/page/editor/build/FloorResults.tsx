import type { FloorWorks } from '../../../core/construction/ground/groundworks.ts';
import type { BuildSettings } from '../../../core/records.ts';
import { floorLines } from './floorLines.ts';
import { GroundWorksList } from './GroundWorksList.tsx';

interface FloorResultsProps {
  title: string;
  works: FloorWorks;
  build: BuildSettings;
}

/** Floors and ground works of the rooms with roofs of their own. */
export function FloorResults({ title, works, build }: FloorResultsProps) {
  return (
    <section aria-label={title}>
      <details>
        <summary>{title}</summary>
        <ul>
          {floorLines(works, build).map((line) => (
            <li key={line}>{line}</li>
          ))}
        </ul>
      </details>
      <GroundWorksList {...works} levels={works.ground} topsoilMm={build.topsoilMm} />
    </section>
  );
}
