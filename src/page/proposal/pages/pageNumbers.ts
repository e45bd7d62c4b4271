// Page numbers: they change with every sheet before them, and the pages stay as they are.

/** What the pages of a sheet depend on: all but their numbers. */
export function markupToFit(sheet: Element): string {
  return sheet.outerHTML.replace(/("kpd-(?:pg|at)">)[^<]+/g, '$1').replace(/("kpd-kicker">\D+)\d+/, '$1');
}

/** Numbers the pages of a sheet anew, and those in the contents, which nothing else on them depends on. */
export function numberPages(sheet: Element, pages: readonly Element[]): void {
  const listed = sheet.querySelectorAll('.kpd-at');
  const places = pages.flatMap((page) => [...page.querySelectorAll('.kpd-at')]);
  for (const [i, place] of places.entries()) place.textContent = listed[i]!.textContent;
  const first = sheet.querySelector('.kpd-pg')!.textContent; // "5 / 12"
  for (const [i, page] of pages.entries()) {
    const number = String(Number.parseInt(first, 10) + i);
    page.querySelector('.kpd-pg')!.textContent = first.replace(/\d+/, number);
    const above = page.querySelector('.kpd-kicker');
    if (above) above.textContent = above.textContent.replace(/\d+/, number);
  }
}
