import { memo } from 'react';
import type { ChamberGroup } from '../../../core/proposal/content/groups.ts';
import type { KpColdChamber } from '../../../core/proposal/content/rooms.ts';
import { schemeLead, schemeNodes, systemFigures } from '../../../core/proposal/content/schemeTables.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { roomInText } from '../../../core/text/words.ts';
import { RefrigerationScheme } from '../../drawings/schemes/RefrigerationScheme.tsx';
import { LayoutTitle } from './LayoutTitle.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSheet } from './sheetParts.tsx';

/** How the refrigerant runs: a scheme for each kind of system. */
export const SchemeSheet = memo(function SchemeSheet({ doc, m: { schemes }, hide, note }: SheetProps) {
  const titleOf = ({ rooms, label }: Group) =>
    schemes.length > 1
      ? `${rooms.length > 1 ? 'Системы' : 'Система'}: ${roomInText(label)}`
      : 'Схема холодильной системы';
  return (
    <KpSheet doc={doc} id="scheme">
      <LayoutTitle
        doc={doc}
        schemes={schemes}
        id="scheme"
        title="Схема холодильной системы"
        lead={schemeLead(schemes)}
      />
      {schemes.map((group, i) => (
        <div key={group.label} className={i > 0 ? 'kpd-block' : 'kpd-block0'}>
          {(schemes.length > 1 || doc.editing) && (
            <KpBlockTitle tools={i === 0 && hide('scheme')}>{typographyRu(titleOf(group))}</KpBlockTitle>
          )}
          <Scheme group={group} />
        </div>
      ))}
      {note('scheme')}
    </KpSheet>
  );
});

type Group = ChamberGroup<KpColdChamber>;

const NODE_TABLES = 3;

function Scheme({ group }: { group: Group }) {
  const nodes = schemeNodes(group);
  const isShared = group.rooms.length > 1;
  const inTable = Math.ceil(nodes.length / NODE_TABLES);
  return (
    <>
      <div className="kpd-scheme">
        <RefrigerationScheme eq={group.top.eq} nodes={nodes.map(({ n }) => n)} plain={isShared} />
      </div>
      {isShared && <Systems group={group} />}
      <div className="kpd-nodes">
        {Array.from({ length: NODE_TABLES }, (_, i) => (
          <table key={i} className="kpd-tbl kpd-nodetbl">
            <tbody>
              {nodes.slice(i * inTable, (i + 1) * inTable).map(({ n, short, rooms, qty }) => (
                <tr key={n}>
                  <td>{n}</td>
                  <td>
                    {typographyRu(short)}
                    {rooms && <small>{typographyRu(rooms)}</small>}
                  </td>
                  <td>{typographyRu(qty)}</td>
                </tr>
              ))}
            </tbody>
          </table>
        ))}
      </div>
    </>
  );
}

/** What tells the systems with one scheme apart. */
function Systems({ group }: { group: Group }) {
  return (
    <table className="kpd-tbl kpd-elec-diff kpd-systems">
      <thead>
        <tr>
          <th>Система</th>
          <th>Кипение, °C</th>
          <th>Воздухоохладитель, кВт</th>
          <th>Конденсатор, кВт</th>
          <th>Трасса, м</th>
        </tr>
      </thead>
      <tbody>
        {systemFigures(group).map(({ name, t0, q0, qk, run }) => (
          <tr key={name}>
            <td>
              <b>{typographyRu(name)}</b>
            </td>
            <td>{t0}</td>
            <td>{q0}</td>
            <td>{qk}</td>
            <td>{run}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
