/** Runs in the page: from a keystroke in a field to the picture laid out anew, ms. */
export async function medianKeystroke(field: Element): Promise<number> {
  const { set } = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value')!;
  const times: number[] = [];
  for (let i = 0; i < 25; i++) {
    const begin = performance.now();
    set!.call(field, String(1 + (i % 5)));
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await Promise.resolve();
    document.body.getBoundingClientRect(); // makes the browser lay out the new picture
    times.push(performance.now() - begin);
    await new Promise((resolve) => setTimeout(resolve, 40));
  }
  return times.slice(5).sort((a, b) => a - b)[10]!;
}
