// The purchase list of panels: equal ones in one row, a sawn one paid as a whole.
import { sumOf } from '../../text/numbers.ts';
import { areaM2, cutArea, isSloped, type PanelPiece, type PanelSurface } from './panelCut.ts';
import { ROOF_PANEL_WIDTH_MM } from './roofPanels.ts';

export type PanelKind = 'Стеновая' | 'Потолочная' | 'Напольная' | 'Кровельная';

export interface PanelSpecRow {
  kind: PanelKind;
  filler: string;
  thicknessMm: number;
  lengthMm: number;
  /** Width as mounted: a sawn panel is bought in its nominal width. */
  widthMm: number;
  qty: number;
  full: boolean;
  /** How the panels are sawn and trimmed; may be empty. */
  note: string;
  /** Area to buy. */
  areaM2: number;
  /** Area as mounted. */
  cutAreaM2: number;
}

export interface PanelLayout {
  surfaces: PanelSurface[];
  spec: PanelSpecRow[];
  /** Area to buy. */
  totalAreaM2: number;
  /** Area without the openings. */
  netAreaM2: number;
}

/** The layout of these surfaces, whose panels have this nominal width, with its purchase list. */
export function panelSpec(surfaces: PanelSurface[], panelWidthMm: number): PanelLayout {
  const spec = merged(surfaces.flatMap((surface) => rowsOf(surface, panelWidthMm)));
  return {
    surfaces,
    spec,
    totalAreaM2: sumOf(spec.map((row) => row.areaM2)),
    netAreaM2: sumOf(surfaces.map((surface) => surface.netAreaM2)),
  };
}

/** Joins several purchase lists into one. */
export function mergePanelSpec(specs: readonly (readonly PanelSpecRow[])[]): PanelSpecRow[] {
  return merged(specs.flat());
}

/** A row for each stretch of equal panels. */
function rowsOf(surface: PanelSurface, panelWidthMm: number): PanelSpecRow[] {
  const { roof, thicknessMm, filler } = surface;
  const kind = kindOf(surface);
  const boughtMm = roof ? ROOF_PANEL_WIDTH_MM : panelWidthMm;
  return equalPieces(surface.pieces).flatMap(({ piece, qty }) =>
    (roof?.rows ?? [piece.lengthMm ?? surface.lengthMm]).map((lengthMm, row) => ({
      kind,
      filler,
      thicknessMm,
      lengthMm,
      widthMm: piece.widthMm,
      qty,
      full: piece.full,
      note: noteOf(piece, surface, row),
      areaM2: qty * areaM2(boughtMm, lengthMm),
      cutAreaM2: qty * cutArea(piece, lengthMm),
    })),
  );
}

/** Most of a surface is one panel after another of the same kind: counted here, they are compared once. */
function equalPieces(pieces: readonly PanelPiece[]): { piece: PanelPiece; qty: number }[] {
  const runs: { piece: PanelPiece; qty: number }[] = [];
  for (const piece of pieces) {
    const last = runs.at(-1);
    const isEqual =
      last &&
      !piece.top &&
      !last.piece.top &&
      piece.widthMm === last.piece.widthMm &&
      piece.lengthMm === last.piece.lengthMm &&
      piece.opening === last.piece.opening;
    if (isEqual) last.qty++;
    else runs.push({ piece, qty: 1 });
  }
  return runs;
}

function kindOf({ id, roof }: PanelSurface): PanelKind {
  if (roof) return 'Кровельная';
  if (id === 'ceiling') return 'Потолочная';
  return id === 'floor' ? 'Напольная' : 'Стеновая';
}

function noteOf({ full, opening, top }: PanelPiece, { roof }: PanelSurface, row: number): string {
  const notes: string[] = [];
  if (!full) notes.push(roof ? 'доборная, распил вдоль по волне' : 'доборная, распил по ширине');
  if (opening) notes.push('с вырезом под проём');
  if (top && isSloped(top)) notes.push('подрезка верха по уклону на месте');
  if (roof && roof.rows.length > 1) {
    notes.push(
      row === 0
        ? 'нижний ряд (у карниза)'
        : `ряд ${row + 1}: нижний лист и утеплитель срезаны на нахлёст ${roof.overlapMm} мм`,
    );
  }
  return notes.join('; ');
}

/** Equal panels in one row, sorted as one orders them. */
function merged(rows: readonly PanelSpecRow[]): PanelSpecRow[] {
  const byPanel = new Map<string, PanelSpecRow>();
  for (const row of rows) {
    const { kind, filler, thicknessMm, lengthMm, widthMm, note } = row;
    const panel = `${kind}|${filler}|${thicknessMm}|${lengthMm}|${widthMm}|${note}`;
    const known = byPanel.get(panel);
    if (!known) {
      byPanel.set(panel, { ...row });
      continue;
    }
    known.qty += row.qty;
    known.areaM2 += row.areaM2;
    known.cutAreaM2 += row.cutAreaM2;
  }
  return [...byPanel.values()].sort(
    (a, b) =>
      (a.kind === b.kind ? 0 : a.kind < b.kind ? -1 : 1) ||
      b.thicknessMm - a.thicknessMm ||
      b.lengthMm - a.lengthMm ||
      b.widthMm - a.widthMm,
  );
}
