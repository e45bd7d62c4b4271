// What a drawing office would send back: texts outside the frame, under the title block, over one another, or struck by
// a line, ends of dimensions and leaders hidden under a text, and a section in a wall, which shows the rooms on both sides
// of it at once. Runs inside the page that shows the sheets: `page.evaluate(sheetFaults)`.

/** One line for each fault of the sheets and of the equipment plans on the page. */
export function sheetFaults(): string[] {
  interface Box {
    x0: number;
    y0: number;
    x1: number;
    y1: number;
  }
  interface Shape {
    element: SVGGraphicsElement;
    /** Place in the order of drawing: what comes later covers what came before. */
    order: number;
    box: Box;
    /** The shape is full of lines up to its edges. */
    isHatch: boolean;
    /** Points along its outline, in millimetres of the sheet; asked for once. */
    points?: DOMPoint[];
  }
  const FRAME: Box = { x0: 20, y0: 5, x1: 415, y1: 292 };
  const TITLE_BLOCK: Box = { x0: 230, y0: 237, x1: 415, y1: 292 };
  const STEP_MM = 0.4;
  /** Chords of trusses. */
  const BOLD_MM = 0.7;
  /** Ticks of dimensions are shorter. */
  const TICK_MM = 2.5;
  /** Floors may share what lies under a wall. */
  const LEAST_ROOM_MM = 10;
  const overlap = (a: Box, b: Box, by: number) =>
    Math.min(a.x1, b.x1) - Math.max(a.x0, b.x0) > by && Math.min(a.y1, b.y1) - Math.max(a.y0, b.y0) > by;
  const overlapX = (a: Box, b: Box) => Math.min(a.x1, b.x1) - Math.max(a.x0, b.x0);
  const inside = (a: Box, b: Box) => a.x0 >= b.x0 && a.y0 >= b.y0 && a.x1 <= b.x1 && a.y1 <= b.y1;

  return [...document.querySelectorAll<SVGSVGElement>('.dwg-sheet, .kpd-plan')].flatMap((svg) => {
    const isSheet = svg.matches('.dwg-sheet');
    const { x: left, y: top, width: w, height: h } = svg.viewBox.baseVal;
    const frame = isSheet ? FRAME : { x0: left, y0: top, x1: left + w, y1: top + h };
    const toSheet = svg.getScreenCTM()!.inverse();
    const placeOf = (element: SVGGraphicsElement) => toSheet.multiply(element.getScreenCTM()!);
    const boxOf = (element: SVGGraphicsElement): Box => {
      let { x, y, width, height } = element.getBBox();
      if (element.tagName === 'text') {
        // The letters without the air above and below them.
        const size = Number.parseFloat(getComputedStyle(element).fontSize);
        const lines = element.querySelectorAll('tspan[dy]').length || 1;
        y = Number(element.getAttribute('y') ?? 0) - 0.7 * size;
        height = (lines - 0.25) * size;
      }
      const matrix = placeOf(element);
      const corners = [0, 1, 2, 3].map((i) =>
        new DOMPoint(x + (i % 2) * width, y + (i >> 1) * height).matrixTransform(matrix),
      );
      const [xs, ys] = [corners.map((corner) => corner.x), corners.map((corner) => corner.y)];
      return { x0: Math.min(...xs), y0: Math.min(...ys), x1: Math.max(...xs), y1: Math.max(...ys) };
    };
    const pointsOf = (shape: Shape) => {
      if (shape.points) return shape.points;
      const outline = shape.element as SVGGeometryElement;
      const matrix = placeOf(outline);
      const steps = Math.ceil(outline.getTotalLength() / STEP_MM);
      shape.points = Array.from({ length: steps + 1 }, (_, i) =>
        outline.getPointAtLength(i * STEP_MM).matrixTransform(matrix),
      );
      return shape.points;
    };
    const shapes = [...svg.querySelectorAll<SVGGraphicsElement>('text, rect, path, circle')]
      .filter((element) => !element.closest('clipPath'))
      .map((element, order): Shape => {
        // A hatch is drawn beyond the rectangle that cuts it off.
        const cut = element.closest('[clip-path]')?.previousElementSibling?.querySelector('rect');
        return { element, order, box: boxOf(cut ?? element), isHatch: cut !== undefined && cut !== null };
      });
    const texts = shapes.filter(({ element }) => element.tagName === 'text');
    const others = shapes.filter(({ element }) => element.tagName !== 'text');
    const faults = new Set<string>();
    for (const [i, { element, order, box }] of texts.entries()) {
      const says = `"${element.textContent}"`;
      const inBlock = !isSheet || svg.lastElementChild!.contains(element);
      if (!inside(box, frame)) faults.add(`${says} leaves the frame`);
      if (!inBlock && overlap(box, TITLE_BLOCK, 0)) faults.add(`${says} lies under the title block`);
      for (const other of texts.slice(i + 1)) {
        if (overlap(box, other.box, 0.1)) faults.add(`${says} lies over "${other.element.textContent}"`);
      }
      // Lines drawn later strike a text; those drawn earlier too, where nothing lies between.
      const letters: Box = { x0: box.x0 + 0.3, y0: box.y0 + 0.3, x1: box.x1 - 0.3, y1: box.y1 - 0.3 };
      const ground = others.find((shape) => shape.element === element.previousElementSibling);
      const isClear =
        (ground !== undefined &&
          ground.element.tagName !== 'path' &&
          getComputedStyle(ground.element).fill !== 'none' &&
          inside(letters, ground.box)) ||
        getComputedStyle(element).paintOrder.startsWith('stroke');
      for (const shape of others) {
        if (!overlap(letters, shape.box, -0.01)) continue;
        const { fill, stroke, strokeOpacity, strokeWidth } = getComputedStyle(shape.element);
        // A text may hide thin lines, but no steel.
        if (shape.order < order && isClear && !(isSheet && Number.parseFloat(strokeWidth) >= BOLD_MM))
          continue;
        if (shape.order > order && fill !== 'none' && shape.element.tagName === 'rect') {
          faults.add(`${says} is covered`);
        } else if (stroke !== 'none' && Number(strokeOpacity) >= 0.5) {
          const strikes = ({ x, y }: DOMPoint) =>
            x > letters.x0 && x < letters.x1 && y > letters.y0 && y < letters.y1;
          if (shape.isHatch || pointsOf(shape).some(strikes)) faults.add(`${says} is struck by a line`);
        }
      }
    }
    // The ends of ticks, and the dots of leaders.
    const marks = others.flatMap(({ element, order }) => {
      const place = placeOf(element);
      const strokes = [
        ...(element.getAttribute('d') ?? '').matchAll(/M([-\d.]+) ([-\d.]+)L([-\d.]+) ([-\d.]+)/g),
      ];
      const ticks = strokes
        .map(([, ...ends]) => ends.map(Number) as [number, number, number, number])
        .filter(([x1, y1, x2, y2]) => Math.hypot(x2 - x1, y2 - y1) < TICK_MM)
        .map(([x1, y1, x2, y2]) => [new DOMPoint(x1, y1), new DOMPoint(x2, y2)]);
      const isDot = element instanceof SVGCircleElement && element.r.baseVal.value <= 0.5;
      const dots = isDot ? [[new DOMPoint(element.cx.baseVal.value, element.cy.baseVal.value)]] : [];
      return [...ticks, ...dots].map((ends) => ({
        order,
        ends: ends.map((end) => end.matrixTransform(place)),
      }));
    });
    const grounds = texts.flatMap(({ element }) => {
      const ground = others.find((shape) => shape.element === element.previousElementSibling);
      return ground?.element.getAttribute('fill') === '#fff'
        ? [{ ...ground, says: element.textContent }]
        : [];
    });
    for (const { order, ends } of marks) {
      const hiding = ends.map(({ x, y }) =>
        grounds.find(
          ({ order: later, box }) => later > order && x > box.x0 && x < box.x1 && y > box.y0 && y < box.y1,
        ),
      );
      if (hiding.every((one) => one))
        faults.add(`"${hiding[0]!.says}" hides the end of a dimension or a leader`);
    }
    // All floors of a section lie at one level: two of them in one place belong to two rooms.
    const layers = [...svg.querySelectorAll<SVGGraphicsElement>('clipPath rect')].map(boxOf);
    const isTwice = layers.some((a, i) =>
      layers
        .slice(i + 1)
        .some(
          (b) =>
            Math.abs(a.y0 - b.y0) + Math.abs(a.y1 - b.y1) < 0.1 &&
            overlap(a, b, 0) &&
            overlapX(a, b) > LEAST_ROOM_MM,
        ),
    );
    // A building with its own frame is one room; there it is a plinth behind a footing.
    if (isTwice && !svg.id.startsWith('frm-'))
      faults.add('two rooms stand in one place: the section runs in a wall');
    return [...faults].map((fault) => `${svg.id || 'plan'}: ${fault}`);
  });
}
