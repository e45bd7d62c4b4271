import { memo } from 'react';
import type { PassportRow } from '../../../core/proposal/content/passports.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { roomInText } from '../../../core/text/words.ts';
import { classes } from '../../kit/classes.ts';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpRichText, KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** The chosen equipment in figures, and what was left out. */
export const PassportsSheet = memo(function PassportsSheet(props: SheetProps) {
  const { doc, m, on, hide, note } = props;
  const { equipment, skipped, cold } = m;
  const isFurther = doc.no('equipment') !== undefined;
  const isOfSome = equipment.some(({ count }) => count < cold.length);
  const noteOf = (label: string, count: number) => {
    if (isOfSome) return roomInText(label);
    return count > 1 ? 'один на камеру' : undefined;
  };
  const coolersNote = (label: string, each: number, count: number, isBesideUnit: boolean) => {
    const whose = isOfSome && !isBesideUnit ? `${roomInText(label)}, ` : '';
    return `${whose}${each} ${count > 1 || cold.length > 1 ? 'на камеру' : 'шт'}`;
  };
  return (
    <KpSheet doc={doc} id="passports">
      {isFurther ? (
        <KpSheetTitle doc={doc} id="passports" sec="equip" title="Паспорта оборудования" cont />
      ) : (
        <KpSheetTitle doc={doc} id="passports" sec="equip" />
      )}
      {on('system') &&
        equipment.map(({ label, count, unit, cooler, coolerCount }, i) => (
          <div
            key={label}
            className={classes('kpd-cols2 kpd-pass-row', (!unit.length || !cooler.length) && 'kpd-one')}
          >
            {unit.length > 0 && (
              <div>
                <KpBlockTitle note={noteOf(label, count)} tools={i === 0 && hide('system')}>
                  Агрегат
                </KpBlockTitle>
                <Passport rows={unit} />
              </div>
            )}
            {cooler.length > 0 && (
              <div>
                <KpBlockTitle
                  note={coolersNote(label, coolerCount, count, unit.length > 0)}
                  tools={i === 0 && unit.length === 0 && hide('system')}
                >
                  Воздухоохладитель
                </KpBlockTitle>
                <Passport rows={cooler} />
              </div>
            )}
          </div>
        ))}
      {on('system') && note('system')}
      {on('options') && skipped.some(({ rows }) => rows.length > 0) && <Skipped {...props} />}
    </KpSheet>
  );
});

function Passport({ rows }: { rows: readonly PassportRow[] }) {
  return (
    <table className="kpd-tbl kpd-pass">
      <tbody>
        {rows.map(([title, value]) => (
          <tr key={title}>
            <td>{title}</td>
            <td>
              <KpRichText text={value} />
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

function Skipped({ m, hide, note }: SheetProps) {
  return (
    <div className="kpd-block kpd-skip">
      <KpBlockTitle note="условие, при котором узел нужен, и что в этом проекте" tools={hide('options')}>
        Что не включили и почему
      </KpBlockTitle>
      {m.skipped
        .filter(({ rows }) => rows.length > 0)
        .map(({ scope = 'Узел', rows }) => (
          <table key={scope} className="kpd-tbl">
            <thead>
              <tr>
                <th>{typographyRu(scope)}</th>
                <th>Когда нужен</th>
                <th>В этом проекте</th>
              </tr>
            </thead>
            <tbody>
              {rows.map(({ title, when, here }) => (
                <tr key={title}>
                  <td>{typographyRu(title)}</td>
                  <td>
                    <small>{typographyRu(when)}</small>
                  </td>
                  <td>{typographyRu(here)}</td>
                </tr>
              ))}
            </tbody>
          </table>
        ))}
      {note('options')}
    </div>
  );
}
