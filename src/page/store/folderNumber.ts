/**
 * The number that a project's folder should get: one typed into its proposal, so that the next project goes on from
 * there. Nothing while the folder has it, or for what is no plain number.
 */
export function folderNumber(file: string, typed = ''): number | undefined {
  const own = /(?:^|\/)(\d+)_\d{2}\.\d{2}\.\d{4}(?: [^/]*)?\/[^/]+$/.exec(file)?.[1];
  const number = Number(typed.trim());
  return own && /^\s*[1-9]\d{0,8}\s*$/.test(typed) && number !== Number(own) ? number : undefined;
}
