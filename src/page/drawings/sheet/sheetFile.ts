// A sheet as a file of its own.

const VIEW_BOX = 'viewBox="0 0 420 297"';
/** Characters that come with texts pasted from documents; a file that has any of them does not open. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: those are meant.
const NOT_IN_XML = /[\u0000-\u0008\u000b\u000c\u000e-\u001f\ufffe\uffff]/g;

/** The drawing as it stands on the page; an A3 sheet opens at the size of its paper. */
export function sheetFile(svg: SVGSVGElement): string {
  const text = new XMLSerializer().serializeToString(svg).replace(NOT_IN_XML, ' ');
  const sized = text.replace(VIEW_BOX, `${VIEW_BOX} width="420mm" height="297mm"`);
  return `<?xml version="1.0" encoding="UTF-8"?>\n${sized}`;
}
