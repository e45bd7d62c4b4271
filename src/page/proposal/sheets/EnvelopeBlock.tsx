import type { PanelSpecRow } from '../../../core/construction/panels/panelSpec.ts';
import { fillerShort } from '../../../core/room/materials.ts';
import { int, numFixed, sumOf } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { CuttingBlocks } from './CuttingBlocks.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpAppendixRefs, KpBlockTitle, KpDecisionTiles } from './sheetParts.tsx';

/** A longer table of panels stands under that of the constructions, not beside it. */
const PANEL_SPEC_SIDE_MAX = 16;

/** What the rooms are built of: the decisions, the layers, the panels and how they are cut. */
export function EnvelopeBlock(props: SheetProps) {
  const { doc, m, on, note } = props;
  const isFull = doc.variant === 'full';
  return (
    <>
      {on('envelope') && (
        <>
          <KpDecisionTiles rows={m.envelope} />
          {isFull && m.spec.length > 0 ? (
            <ConstructionsAndPanels m={m} />
          ) : doc.appx.envelope ? (
            <KpAppendixRefs
              a={doc.appx}
              items={[
                [
                  'envelope',
                  m.spec.length > 0
                    ? 'конструкции ограждений, панели к заказу и раскрой'
                    : 'конструкции ограждений и раскрой панелей',
                ],
              ]}
            />
          ) : (
            <div className="kpd-block kpd-cons-row">
              <Constructions m={m} />
            </div>
          )}
          {note('envelope')}
        </>
      )}
      {isFull && on('cutting') && (
        <>
          <CuttingBlocks {...props} />
          {note('cutting')}
        </>
      )}
    </>
  );
}

type ModelProps = Pick<SheetProps, 'm'>;

function ConstructionsAndPanels({ m }: ModelProps) {
  const isLong = m.spec.length > PANEL_SPEC_SIDE_MAX;
  const part = isLong ? 'kpd-block' : undefined;
  const parts = (
    <>
      <div className={part}>
        <KpBlockTitle>Конструкции</KpBlockTitle>
        <Constructions m={m} />
      </div>
      <div className={part}>
        <KpBlockTitle note={m.chambers.length > 1 ? 'на весь склад' : undefined}>
          Панели к заказу
        </KpBlockTitle>
        <PanelsToOrder spec={m.spec} />
      </div>
    </>
  );
  return isLong ? parts : <div className="kpd-block kpd-cols2 kpd-cons-row">{parts}</div>;
}

function Constructions({ m: { constructions } }: ModelProps) {
  return (
    <table className="kpd-tbl kpd-cons">
      <thead>
        <tr>
          <th>Ограждение</th>
          <th>Состав</th>
          <th>k, Вт/(м²·К)</th>
        </tr>
      </thead>
      <tbody>
        {constructions.map(({ title, note, comp, k }) => (
          <tr key={`${title} ${comp} ${note}`}>
            <td>
              <b>{typographyRu(title)}</b>
              {note && <small>{typographyRu(note)}</small>}
            </td>
            <td>{typographyRu(comp)}</td>
            <td>{k}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

function PanelsToOrder({ spec }: { spec: readonly PanelSpecRow[] }) {
  const makeOf = ({ filler, thicknessMm }: PanelSpecRow) => `${fillerShort(filler)} ${thicknessMm}`;
  const makes = new Set(spec.map(makeOf));
  const isOneMake = makes.size === 1;
  const sum = (value: (row: PanelSpecRow) => number) => sumOf(spec.map(value));
  return (
    <table className="kpd-tbl kpd-cons kpd-panels">
      <thead>
        <tr>
          <th>{isOneMake ? `Панель ${makeOf(spec[0]!)}` : 'Панель'}</th>
          <th>Длина × ширина, мм</th>
          <th>Шт</th>
          <th>м²</th>
        </tr>
      </thead>
      <tbody>
        {spec.map((row, i) => {
          const { kind, note, lengthMm, widthMm, qty, areaM2 } = row;
          const remark = note.replace(', распил по ширине', '');
          return (
            <tr key={i}>
              <td>
                {isOneMake ? kind : `${kind} ${makeOf(row)}`}
                {remark && <small>{typographyRu(remark)}</small>}
              </td>
              <td>{`${int(lengthMm)} × ${int(widthMm)}`}</td>
              <td>{int(qty)}</td>
              <td>{numFixed(areaM2, 1)}</td>
            </tr>
          );
        })}
        <tr className="kpd-r-sum">
          <td colSpan={2}>Итого</td>
          <td>{int(sum(({ qty }) => qty))}</td>
          <td>
            {numFixed(
              sum(({ areaM2 }) => areaM2),
              1,
            )}
          </td>
        </tr>
      </tbody>
    </table>
  );
}
