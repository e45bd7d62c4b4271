import { memo } from 'react';
import type { ElectricalScheme } from '../../../core/refrigeration/electrical/electrical.ts';
import { int, num } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { roomInText } from '../../../core/text/words.ts';
import { ElectricScheme } from '../../drawings/schemes/ElectricScheme.tsx';
import { ElectricSummary } from './ElectricSummary.tsx';
import { PanelDifferences } from './PanelDifferences.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSheet, KpSheetTitle } from './sheetParts.tsx';

const LEAD = 'Щит на каждую камеру; щиты одного вида — одной схемой, отличия в таблице под ней';

/** The control panels: a scheme for each kind. */
export const ElectricSheet = memo(function ElectricSheet({ doc, m, hide, note }: SheetProps) {
  const { elec } = m;
  const isOne = elec.length === 1 && elec[0]!.rooms.length === 1;
  return (
    <KpSheet doc={doc} id="electric">
      <KpSheetTitle doc={doc} id="electric" sec="electric" lead={isOne ? undefined : LEAD} />
      <ElectricSummary m={m} />
      {elec.map((group, i) => {
        const { rooms, label, top } = group;
        const isShared = rooms.length > 1;
        return (
          <div key={label} className="kpd-block">
            <KpBlockTitle
              note={isShared ? `схема: ${roomInText(top.c.name)}` : undefined}
              tools={i === 0 && hide('electric')}
            >
              {isOne
                ? 'Электрическая схема щита'
                : typographyRu(`${isShared ? 'Щиты' : 'Щит'}: ${roomInText(label)}`)}
            </KpBlockTitle>
            <div className="kpd-scheme kpd-elec">
              <ElectricScheme scheme={top.el} isPrinted />
            </div>
            {isShared && <PanelDifferences group={group} />}
            <ControlCables scheme={top.el} />
          </div>
        );
      })}
      {note('electric')}
    </KpSheet>
  );
});

function ControlCables({ scheme: { control } }: { scheme: Pick<ElectricalScheme, 'control'> }) {
  return (
    <table className="kpd-tbl kpd-elec-ctl">
      <thead>
        <tr>
          <th>Кабели управления</th>
          <th>Кабель</th>
          <th>Длина, м</th>
          <th>Назначение</th>
        </tr>
      </thead>
      <tbody>
        {control.map(({ tag, to, mark, cores, mm2, lengthM, count, purpose }) => (
          <tr key={tag}>
            <td>{typographyRu(to)}</td>
            <td>{`${mark} ${cores}×${num(mm2, 2)}`}</td>
            <td>{`${int(lengthM)}${count > 1 ? ` × ${count}` : ''}`}</td>
            <td>{typographyRu(purpose)}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
