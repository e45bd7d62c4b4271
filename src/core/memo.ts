/**
 * Remembers the last answers of a function of records by the identity of its arguments: an unchanged
 * project is never worked out twice. The answers go when their first argument is forgotten.
 */
export function memoByRef<Args extends [object, ...unknown[]], Result>(
  compute: (...args: Args) => Result,
): (...args: Args) => Result {
  const answers = new WeakMap<object, { rest: unknown[]; result: Result }[]>();
  return (...args) => {
    const [first, ...rest] = args;
    const known = answers.get(first) ?? [];
    answers.set(first, known);
    const hit = known.find(
      (answer) => answer.rest.length === rest.length && answer.rest.every((value, i) => value === rest[i]),
    );
    if (hit) return hit.result;
    const result = compute(...args);
    known.push({ rest, result });
    if (known.length > KEPT) known.shift();
    return result;
  };
}

/** Answers kept for one first argument: a screen asks about the present, a proposal for a few variants. */
const KEPT = 8;
