// What a drawing office would send back: texts outside the frame, under the title block, over one another, or struck
// by a line. Runs inside the page that shows the sheets: `page.evaluate(sheetFaults)`.

/** One line for each fault of the sheets on the page. */
export function sheetFaults(): string[] {
  // Types, constants and helpers all stand inside the function: `page.evaluate` sends only its
  // source to the browser, where nothing from the module around it exists.
  interface Box {
    x0: number;
    y0: number;
    x1: number;
    y1: number;
  }
  const FRAME: Box = { x0: 20, y0: 5, x1: 415, y1: 292 };
  const TITLE_BLOCK: Box = { x0: 230, y0: 237, x1: 415, y1: 292 };
  // Boxes must share more than `by` in both directions. A negative `by` lets even boxes without
  // height or width count.
  const overlap = (a: Box, b: Box, by: number) =>
    Math.min(a.x1, b.x1) - Math.max(a.x0, b.x0) > by && Math.min(a.y1, b.y1) - Math.max(a.y0, b.y0) > by;
  const inside = (a: Box, b: Box) => a.x0 >= b.x0 && a.y0 >= b.y0 && a.x1 <= b.x1 && a.y1 <= b.y1;

  return [...document.querySelectorAll<SVGSVGElement>('.dwg-sheet')].flatMap((svg) => {
    // Undoes the page's scroll and scale, so that all boxes are in the sheet's own units, like the
    // frame.
    const toSheet = svg.getScreenCTM()!.inverse();
    // Document order is also painting order; the comparisons of `order` with `at` rest on it.
    const shapes = [...svg.querySelectorAll<SVGGraphicsElement>('text, rect, path, circle')].filter(
      (one) => !one.closest('defs'),
    );
    // The title block has to be the last child of the sheet, or its own texts are reported as
    // lying under it.
    const block = svg.lastElementChild;
    // All four corners are needed, since a turned text can have its extremes at any of them.
    const boxOf = (one: SVGGraphicsElement, [x0, y0, x1, y1]: readonly number[]): Box => {
      const matrix = toSheet.multiply(one.getScreenCTM()!);
      const corners = [
        [x0, y0],
        [x1, y1],
        [x0, y1],
        [x1, y0],
      ].map(([x, y]) => new DOMPoint(x, y).matrixTransform(matrix));
      const [xs, ys] = [corners.map(({ x }) => x), corners.map(({ y }) => y)];
      return { x0: Math.min(...xs), y0: Math.min(...ys), x1: Math.max(...xs), y1: Math.max(...ys) };
    };
    /** The letters without the air above and below them. */
    const lettersOf = (text: SVGGraphicsElement) => {
      const { x, width } = text.getBBox();
      const size = Number(text.getAttribute('font-size'));
      const baseline = Number(text.getAttribute('y') ?? 0);
      // With size 10 and baseline 100 the box runs from 93 to 100.5. The size must stand on the
      // text itself as an attribute: a missing one counts as 0 and leaves a box without height.
      return boxOf(text, [x, baseline - 0.7 * size, x + width, baseline + 0.05 * size]);
    };
    const texts = shapes.flatMap((one, at) =>
      one.tagName === 'text'
        ? [{ one, at, says: `"${one.textContent}"`, box: lettersOf(one), inBlock: block?.contains(one) }]
        : [],
    );
    const faults: string[] = [];
    for (const [i, { says, box, inBlock, at, one }] of texts.entries()) {
      if (!inside(box, FRAME)) faults.push(`${says} leaves the frame`);
      if (!inBlock && overlap(box, TITLE_BLOCK, 0)) faults.push(`${says} lies under the title block`);
      // Looks only at later texts, so each pair is compared once.
      for (const other of texts.slice(i + 1)) {
        if (overlap(box, other.box, 0.1)) faults.push(`${says} lies over ${other.says}`);
      }
      // Lines drawn later strike a text; those drawn earlier too, where no white lies between.
      const ground = one.previousElementSibling;
      const isClear = ground?.tagName === 'rect' && ground.getAttribute('fill') === '#fff';
      const letters: Box = { x0: box.x0 + 0.3, y0: box.y0 + 0.3, x1: box.x1 - 0.3, y1: box.y1 - 0.3 };
      for (const [order, shape] of shapes.entries()) {
        if (shape.tagName === 'text' || (order < at && isClear)) continue;
        const { x, y, width, height } = shape.getBBox();
        // A level line has a box of height 0 and shares exactly 0 with the letters; −0.01 still
        // lets it through to the closer look.
        if (!overlap(letters, boxOf(shape, [x, y, x + width, y + height]), -0.01)) continue;
        const style = getComputedStyle(shape);
        if (order > at && style.fill !== 'none' && shape.tagName === 'rect') {
          faults.push(`${says} is covered`);
          continue;
        }
        if (style.stroke === 'none' || Number(style.strokeOpacity) < 0.5) continue;
        const geometry = shape as SVGGeometryElement;
        const length = geometry.getTotalLength();
        const matrix = toSheet.multiply(shape.getScreenCTM()!);
        // The box of a slanted or bent line may cover a text that the line itself misses, so
        // points along it are tested, 0.4 apart in the shape's own units.
        for (let way = 0; way <= length; way += 0.4) {
          const { x: px, y: py } = geometry.getPointAtLength(way).matrixTransform(matrix);
          if (px > letters.x0 && px < letters.x1 && py > letters.y0 && py < letters.y1) {
            faults.push(`${says} is struck by a line`);
            break;
          }
        }
      }
    }
    // Several lines through one text give the same sentence, which is kept once for the sheet.
    return [...new Set(faults)].map((fault) => `${svg.id}: ${fault}`);
  });
}
