// A sheet as a file of its own.

const VIEW_BOX = 'viewBox="0 0 420 297"';

/** The drawing as it stands on the page; an A3 sheet opens at the size of its paper. */
export function sheetFile(svg: SVGSVGElement): string {
  const text = new XMLSerializer().serializeToString(svg);
  const sized = text.replace(VIEW_BOX, `${VIEW_BOX} width="420mm" height="297mm"`);
  return `<?xml version="1.0" encoding="UTF-8"?>\n${sized}`;
}
