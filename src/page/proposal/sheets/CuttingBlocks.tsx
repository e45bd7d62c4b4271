import type { ReactNode } from 'react';
import type { CuttingNotes } from '../../../core/proposal/content/cuttingNotes.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { roomInText } from '../../../core/text/words.ts';
import { CuttingElevation } from '../../drawings/panels/CuttingElevation.tsx';
import { CUTTING_GRID, cuttingPicture, hasLengths } from '../../drawings/panels/cuttingPicture.ts';
import { WallKeyScheme } from '../../drawings/panels/WallKeyScheme.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle } from './sheetParts.tsx';

const LENGTHS = '; через знак × её длина, где она у панелей разная';
/** More rooms without drawings are told of below all blocks, not in the last one. */
const MOST_FOLDED = 3;

/** How the panels of every room are cut, wall by wall. */
export function CuttingBlocks({ m: { cuts, chambers }, hide }: SheetProps) {
  const drawn = cuts.filter(({ draw }) => draw.length > 0);
  const told = cuts.filter(({ draw, notes }) => draw.length === 0 && notes.length > 0);
  const isFolded = drawn.length > 0 && told.length <= MOST_FOLDED;
  const isShared = cuts.some(({ shared }) => shared.length > 0);
  const lengths = drawn.some(({ draw }) => draw.some(hasLengths)) ? LENGTHS : '';
  const legend = `Цифры: ширина панели, мм${lengths}. Тёмные: доборные, оранжевый контур: проём.`;
  const rest = told.map((cut) => <RoomNotes key={cut.chamber.id} cut={cut} />);
  return (
    <>
      {drawn.map(({ chamber, draw, notes }, i) => {
        const folded = isFolded && i === drawn.length - 1 ? rest : [];
        return (
          <div key={chamber.id} className="kpd-block">
            <KpBlockTitle note="развёртки, вид снаружи, размеры в мм" tools={i === 0 && hide('cutting')}>
              {typographyRu(`Раскрой: ${roomInText(chamber.name)}`)}
            </KpBlockTitle>
            {inRows([
              ...draw.map((surface) => ({
                columns: cuttingPicture(surface).columns,
                node: <CuttingElevation surface={surface} />,
              })),
              {
                columns: 1,
                node: <WallKeyScheme chambers={chambers} id={chamber.id} />,
              },
              ...(i === 0 || notes.length > 0 || folded.length > 0
                ? [
                    {
                      columns: 2,
                      isWide: true,
                      node: (
                        <div className="kpd-box kpd-keynote">
                          {i === 0 && (
                            <p className="kpd-muted">
                              {typographyRu(`${legend}${isShared ? ' Общие стены посчитаны один раз.' : ''}`)}
                            </p>
                          )}
                          {notes.length > 0 && <p>{typographyRu(notes.join(' '))}</p>}
                          {folded}
                        </div>
                      ),
                    },
                  ]
                : []),
            ])}
          </div>
        );
      })}
      {!isFolded && rest.length > 0 && <div className="kpd-box kpd-cutnotes">{rest}</div>}
    </>
  );
}

function RoomNotes({ cut: { chamber, notes } }: { cut: CuttingNotes }) {
  return (
    <p>
      <b>{typographyRu(chamber.name)}.</b> {typographyRu(notes.join(' '))}
    </p>
  );
}

interface GridItem {
  columns: number;
  /** The item takes what its row has left. */
  isWide?: boolean;
  node: ReactNode;
}

/** Rows of the grid, each an element of its own, so that the drawings of a large room may go on over the next page. */
function inRows(items: readonly GridItem[]): ReactNode {
  const rows: (GridItem & { from: number })[][] = [];
  const all = CUTTING_GRID.columns;
  let from = all + 1;
  for (const item of items) {
    if (from + item.columns > all + 1) {
      rows.push([]);
      from = 1;
    }
    rows.at(-1)!.push({ ...item, from });
    from += item.columns;
  }
  return rows.map((row, i) => (
    <div key={i} className="kpd-elevs">
      {row.map(({ from, columns, isWide, node }) => (
        <div key={from} style={{ gridColumn: `${from} / ${isWide ? -1 : from + columns}` }}>
          {node}
        </div>
      ))}
    </div>
  ));
}
