/*
 * Draws the sheet on the load-bearing structure: a passport for the canopy, if there is one, one
 * for each frame whose room is found, and a table of what the building part consists of. Canopy
 * and frames go through the same Passport, which sets properties on the left and loads on the
 * right. What belongs to the sheet once, the city and the tool that hides it, goes to the canopy
 * or, without a canopy, to the first frame.
 */
import { memo, type ReactNode } from 'react';
import { constructionItems, listedQuantities } from '../../../core/construction/construction.ts';
import type { FrameDesign } from '../../../core/construction/frames/frame.ts';
import { frameSupportDelta } from '../../../core/construction/frames/frames.ts';
import type { BuildSettings, WorkingChamber } from '../../../core/records.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { roomInText } from '../../../core/text/words.ts';
import { constructionOf, constructionTitle, SIZING_NOTE } from './construction.ts';
import { canopyRows, frameRows, loadTextRows, roofPanelRow, type TextRow } from './passportTexts.ts';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** The canopy over the rooms, the frames under their roofs, and what both are made of. */
export const CanopySheet = memo(function CanopySheet({ doc, m, build, hide, note }: SheetProps) {
  const { chambers } = m;
  const construction = constructionOf(chambers, build);
  const { canopy, frames } = construction;
  // Without build settings there is no sheet; past this line build is defined, as the calls below
  // need.
  if (!build) return null;
  const items = constructionItems(chambers, build);
  // Runs parallel to items: the table reads the quantity by the index of the item, so neither list
  // may be filtered or sorted alone.
  const quantities = listedQuantities(items);
  return (
    <KpSheet doc={doc} id="canopy">
      <KpSheetTitle
        doc={doc}
        id="canopy"
        sec="build"
        title={constructionTitle(construction)}
        lead={SIZING_NOTE}
      />
      {canopy && (
        <Passport
          title={frames.length > 0 ? 'Каркас навеса' : 'Каркас'}
          tools={hide('canopy')}
          city={build.city}
          rows={canopyRows(canopy)}
          loads={loadTextRows(canopy.loads)}
        />
      )}
      {frames.map((frame, i) => {
        // A frame refers to its room by id, and one whose room is not among the chambers draws
        // nothing. With no canopy and two frames, the first gets city and tools and both are
        // named; a single frame without a canopy stays unnamed.
        const chamber = chambers.find(({ id }) => id === frame.chamberId);
        return (
          chamber && (
            <FramePassportTable
              key={frame.chamberId}
              frame={frame}
              chamber={chamber}
              build={build}
              withCity={!canopy && i === 0}
              isNamed={canopy !== undefined || frames.length > 1}
              tools={!canopy && i === 0 && hide('canopy')}
            />
          )
        );
      })}
      <KpBlockTitle>Состав строительной части</KpBlockTitle>
      <table className="kpd-tbl kpd-build">
        <thead>
          <tr>
            <th>Позиция</th>
            <th>Количество</th>
          </tr>
        </thead>
        <tbody>
          {items.map((item, i) => (
            <tr key={item.key}>
              <td>
                <b>{typographyRu(item.title)}</b>
                {item.spec && <small>{typographyRu(item.spec)}</small>}
              </td>
              <td>{typographyRu(quantities[i]!)}</td>
            </tr>
          ))}
        </tbody>
      </table>
      {note('canopy')}
    </KpSheet>
  );
});

export interface FramePassportTableProps {
  frame: FrameDesign;
  chamber: WorkingChamber;
  build: BuildSettings;
  /**
   * Off by default, so that the city is not repeated from table to table.
   */
  withCity?: boolean;
  /** The frame is named, because there are others beside it. */
  isNamed?: boolean;
  /**
   * Buttons beside the title of the left block; the loads have none.
   */
  tools?: ReactNode;
}

/** The frame under the roof of one room. */
export function FramePassportTable(props: FramePassportTableProps) {
  // The room and the build settings are needed besides the frame because the support delta is
  // worked out from them. The row on the roof panel is put after the loads of the frame.
  const { frame, chamber, build, withCity = false, isNamed = false, tools } = props;
  return (
    <Passport
      title={isNamed ? `Каркас: ${roomInText(frame.name)}` : 'Каркас здания'}
      tools={tools}
      city={withCity ? build.city : undefined}
      rows={frameRows(frame, frameSupportDelta(chamber, build))}
      loads={[...loadTextRows(frame.loads), roofPanelRow(frame)]}
    />
  );
}

interface PassportProps {
  title: string;
  tools: ReactNode;
  /**
   * Undefined leaves the row out; any string, even an empty one, prints it.
   */
  city: string | undefined;
  /**
   * Pairs of title and text. Titles are row keys, so within one table they must differ, also from
   * «Город», which may be put in front.
   */
  rows: readonly TextRow[];
  loads: readonly TextRow[];
}

/**
 * Adds the city to a new list and leaves the given rows unchanged.
 */
function Passport({ title, tools, city, rows, loads }: PassportProps) {
  return (
    <div className="kpd-cols2 kpd-pass-row">
      <div>
        <KpBlockTitle tools={tools}>{typographyRu(title)}</KpBlockTitle>
        <Rows rows={city === undefined ? rows : [['Город', city], ...rows]} />
      </div>
      <div>
        <KpBlockTitle note="расчётные значения">Нагрузки</KpBlockTitle>
        <Rows rows={loads} />
      </div>
    </div>
  );
}

/**
 * Typography is applied to the text of a pair, while its title is printed as it comes.
 */
function Rows({ rows }: { rows: readonly TextRow[] }) {
  return (
    <table className="kpd-tbl kpd-pass">
      <tbody>
        {rows.map(([title, text]) => (
          <tr key={title}>
            <td>{title}</td>
            <td>{typographyRu(text)}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
