import type { KpFact } from '../../../core/proposal/content/context.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { columns } from './sheetParts.tsx';

/** More columns do not stand side by side. */
const MOST_COLUMNS = 5;

/** The figures of a drawing, in columns under it. */
export function PlanFacts({ rows }: { rows: readonly KpFact[] }) {
  const lines = Math.ceil(rows.length / MOST_COLUMNS);
  return (
    <dl className="kpd-planfacts" style={columns(Math.ceil(rows.length / lines))}>
      {rows.map(({ k, v }) => (
        <div key={k}>
          <dt>{typographyRu(k)}</dt>
          <dd>{typographyRu(v)}</dd>
        </div>
      ))}
    </dl>
  );
}
