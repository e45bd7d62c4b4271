import type { ChamberGroup } from '../../../core/proposal/content/groups.ts';
import { panelDifferences } from '../../../core/proposal/content/panelDifferences.ts';
import type { KpColdChamber } from '../../../core/proposal/content/rooms.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';

/** What tells the control panels with one scheme apart. */
export function PanelDifferences({ group }: { group: ChamberGroup<KpColdChamber> }) {
  const { feeders, rows } = panelDifferences(group);
  return (
    <table className="kpd-tbl kpd-elec-diff">
      <thead>
        <tr>
          <th>Щит</th>
          <th>Pр, кВт</th>
          <th>Iр, А</th>
          <th>Ввод QF1</th>
          {feeders.map((title) => (
            <th key={title}>{typographyRu(title)}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map(({ name, isTop, kw, ib, breaker, cable, feeders: own }) => (
          <tr key={name} className={classes(isTop && 'kpd-r-top')}>
            <td>
              <b>{typographyRu(name)}</b>
              {isTop && <span className="kpd-muted"> · на схеме</span>}
            </td>
            <td>{kw}</td>
            <td>{ib}</td>
            <td>{`${breaker}, ${cable}`}</td>
            {feeders.map((title, i) => (
              <td key={title}>{own[i] || '—'}</td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}
