import type { ElevationPoint } from '../../../../core/construction/panels/panelElevation.ts';
import { DimLine } from '../../sheet/DimLine.tsx';
import { NotesBlock } from '../../sheet/NotesBlock.tsx';
import { INK, LINE_WEIGHTS, shortMm } from '../../sheet/paper.ts';
import { SheetTable } from '../../sheet/SheetTable.tsx';
import { SheetText } from '../../sheet/SheetText.tsx';
import { SheetTitle } from '../../sheet/SheetTitle.tsx';
import { PANEL_FILL, SAWN_FILL } from '../colours.ts';
import { shortened } from '../shortened.ts';
import type { FrameView } from './frameView.ts';
import { CAPTION, type PlacedSurface, panelRows } from './panelRows.ts';

/** Every roof and wall of a building cut into panels, seen from outside. */
export function FramePanels({ view: { layout, kit } }: { view: FrameView }) {
  const { scale, placed } = panelRows(layout.surfaces);
  return (
    <>
      <SheetTitle x={215} y={16} t="Раскладка кровельных и стеновых панелей (вид снаружи)." scale={scale} />
      {placed.map((one) => (
        <Surface key={one.surface.key ?? one.surface.id} {...one} scale={scale} />
      ))}
      <NotesBlock
        x={235}
        y={226}
        w={175}
        lines={[
          'Штрих на стенах — панель по закупке, заливка — после подрезки по уклону на месте; серым — доборные.',
          'На кровле штрихом — внутренний контур камеры; за ним — свесы. Толстая линия — нахлёст рядов 300 мм.',
        ]}
      />
      <SheetTable
        x={22}
        y={236}
        rowH={4.6}
        cols={[150, 22, 12]}
        align="lcc"
        head={['Комплектация кровли', 'Кол.', 'Ед.']}
        rows={kit.slice(0, 9).map(({ name, qty, unit }) => [shortened(name, 95), qty, unit])}
      />
    </>
  );
}

const GREY = '#9aa4b0';
const DOOR = '#D55E00';

function Surface({ x, y, elevation, caption, scale }: PlacedSurface & { scale: number }) {
  const { widthMm, heightMm, panels, openings, roof } = elevation;
  const at = ([across, up]: ElevationPoint) => `${shortMm(x + across / scale)} ${shortMm(y - up / scale)}`;
  const outline = (points: readonly ElevationPoint[]) => `M${points.map(at).join('L')}Z`;
  const width = widthMm / scale;
  const top = y - heightMm / scale;
  return (
    <>
      {caption.map((line, i) => (
        <SheetText
          key={line}
          {...{ x }}
          y={top - 2.5 - CAPTION.pitch * (caption.length - 1 - i)}
          size={CAPTION.size}
        >
          {line}
        </SheetText>
      ))}
      <g stroke={INK} strokeWidth={LINE_WEIGHTS.thin}>
        {panels.map(({ piece, lengthMm, trimmed, outline: cut }) => {
          const { offsetMm: left, widthMm: wide, full } = piece;
          const bought: ElevationPoint[] = [
            [left, 0],
            [left + wide, 0],
            [left + wide, lengthMm],
            [left, lengthMm],
          ];
          return (
            <g key={left}>
              {trimmed && <path d={outline(bought)} fill="none" stroke={GREY} strokeDasharray="1 .6" />}
              <path d={outline(cut)} fill={full ? PANEL_FILL : SAWN_FILL} />
            </g>
          );
        })}
        {openings.map(({ offsetMm, widthMm: wide, heightMm: high }) => (
          <rect
            key={offsetMm}
            x={x + offsetMm / scale}
            y={y - high / scale}
            width={wide / scale}
            height={high / scale}
            fill={DOOR}
            fillOpacity={0.35}
            stroke={DOOR}
          />
        ))}
      </g>
      {roof && (
        <>
          <path
            d={roof.joints.map((up) => `M${at([0, up])}h${width}`).join('')}
            stroke={INK}
            strokeWidth={LINE_WEIGHTS.bold}
          />
          <rect
            x={x + roof.inner.x / scale}
            y={y - (roof.inner.z + roof.inner.heightMm) / scale}
            width={roof.inner.widthMm / scale}
            height={roof.inner.heightMm / scale}
            fill="none"
            stroke={INK}
            strokeWidth={0.35}
            strokeDasharray="2.5 1.2"
          />
          <EdgeText x={x + width / 2} y={y - 2} text={roof.bottom} />
          <EdgeText x={x + width / 2} y={top + 3.4} text={roof.top} />
        </>
      )}
      {panels.map(({ piece: { offsetMm, widthMm: wide }, lengthMm, trimmed }) => {
        const middle = x + (offsetMm + wide / 2) / scale;
        return (
          <g key={offsetMm}>
            {wide / scale > 5.5 && (
              <SheetText x={middle} y={y + 2.8} size={1.9} anchor="middle" width={wide / scale - 0.6}>
                {String(wide)}
              </SheetText>
            )}
            {trimmed && wide / scale > 3.2 && (
              <SheetText x={middle + 0.7} y={y - 1.5} turn={-90} size={1.9} clear>
                {String(lengthMm)}
              </SheetText>
            )}
          </g>
        );
      })}
      <DimLine x1={x} y1={y} x2={x + width} y2={y} off={7} size={2.2} text={String(widthMm)} />
    </>
  );
}

function EdgeText({ x, y, text }: { x: number; y: number; text: string }) {
  return (
    <SheetText {...{ x, y }} size={2.2} anchor="middle" clear>
      {text}
    </SheetText>
  );
}
