import { memo } from 'react';
import { int, numFixed } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { KeyDecisions } from './KeyDecisions.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** What is built: where, which rooms, and what decided about it. */
export const ObjectSheet = memo(function ObjectSheet(props: SheetProps) {
  const { doc, m, hide, note } = props;
  const { facts, rows, area, vol } = m.object;
  return (
    <KpSheet doc={doc} id="object">
      <KpSheetTitle doc={doc} id="object" sec="params" />
      {facts.length > 0 && (
        <dl className="kpd-kv kpd-kv2">
          {facts.map(({ k, v }) => (
            <div key={k}>
              <dt>{k}</dt>
              <dd>{typographyRu(v)}</dd>
            </div>
          ))}
        </dl>
      )}
      <table className="kpd-tbl kpd-rooms">
        <thead>
          <tr>
            <th>Помещение {hide('params')}</th>
            <th>Назначение</th>
            <th>Д × Ш × В, м</th>
            <th>Площадь, м²</th>
            <th>Объём, м³</th>
            <th>t, °C</th>
            <th>φ, %</th>
          </tr>
        </thead>
        <tbody>
          {rows.map((room, i) => (
            <tr key={i}>
              <td>
                <b>{typographyRu(room.name)}</b>
              </td>
              <td>{typographyRu(room.purpose)}</td>
              <td>{room.dims}</td>
              <td>{numFixed(room.area, 1)}</td>
              <td>{int(room.vol)}</td>
              <td>{room.t}</td>
              <td>{room.rh}</td>
            </tr>
          ))}
          {rows.length > 1 && (
            <tr className="kpd-r-sum">
              <td colSpan={3}>Итого</td>
              <td>{numFixed(area, 1)}</td>
              <td>{int(vol)}</td>
              <td />
              <td />
            </tr>
          )}
        </tbody>
      </table>
      {note('params')}
      <KeyDecisions {...props} />
    </KpSheet>
  );
});
