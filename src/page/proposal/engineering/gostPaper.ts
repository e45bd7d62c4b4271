// The framed sheets of the engineering proposal, after ГОСТ 2.104: millimetres from the upper left corner of the paper.

export const PAPERS = {
  a4: { width: 210, height: 297, format: 'A4' },
  a3: { width: 420, height: 297, format: 'A3' },
} as const;
export type PaperSize = keyof typeof PAPERS;

/** Heights of the title blocks: of drawings, and of the first and the further sheets of a text. */
export const FORM_HEIGHTS = { '1': 55, '2': 40, '2a': 15 } as const;
export type FormId = keyof typeof FORM_HEIGHTS;

export const PX_PER_MM = 96 / 25.4;
/** Space under every block of a page. */
export const BLOCK_SPACING_MM = 2.6;

export interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** The frame of a sheet. The binding margin is on the left. */
export function frameBox(size: PaperSize): Box {
  const { width, height } = PAPERS[size];
  return { x: 20, y: 5, w: width - 25, h: height - 10 };
}

/**
 * The space for the content: inside the frame, above the title block and, on a drawing, below the box with its code.
 */
export function contentBox(size: PaperSize, form: FormId): Box {
  const { width, height } = PAPERS[size];
  const y = form === '1' ? 22 : 10;
  return { x: 25, y, w: width - 35, h: height - 5 - FORM_HEIGHTS[form] - 3 - y };
}

/** Pixels that the pages of a set can be filled with. */
export interface Capacities {
  /** The first page, where it is an A4 one. */
  first: number;
  a4: number;
  a3: number;
}

export const DOCUMENT_CAPACITIES: Capacities = {
  first: capacity('a4', '2'),
  a4: capacity('a4', '2a'),
  a3: capacity('a3', '1'),
};
export const APPENDIX_CAPACITIES: Capacities = {
  first: capacity('a4', '2a'),
  a4: capacity('a4', '2a'),
  a3: capacity('a3', '2a'),
};

function capacity(size: PaperSize, form: FormId): number {
  return (contentBox(size, form).h - 2) * PX_PER_MM;
}
