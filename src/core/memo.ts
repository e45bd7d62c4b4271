// What was worked out once and still holds. Answers hang on the first argument and go when it is forgotten.
import { isEqualRecord } from './plainRecords.ts';

/** Answers kept for one first argument: a screen asks about the present, a proposal for a few variants. */
const KEPT = 8;

/** How often all answers were forgotten. */
let forgotten = 0;

/** Called by `text/region.ts` when the currency changes: many answers are texts with its sign, and no argument holds it. */
export function forgetAnswers(): void {
  forgotten += 1;
}

/** What a function remembers, begun anew once all answers are forgotten. */
function untilForgotten<Answers>(none: () => Answers): () => Answers {
  let [answers, since] = [none(), forgotten];
  return () => {
    if (since !== forgotten) [answers, since] = [none(), forgotten];
    return answers;
  };
}

/**
 * Remembers the last answers of a function of records by the identity of its arguments: an unchanged
 * project is never worked out twice.
 */
export function memoByRef<Args extends [object, ...unknown[]], Result>(
  compute: (...args: Args) => Result,
): (...args: Args) => Result {
  const answersNow = untilForgotten(() => new WeakMap<object, { rest: unknown[]; result: Result }[]>());
  return (...args) => {
    const [first, ...rest] = args;
    const answers = answersNow();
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

/**
 * Remembers the last answer for each first argument while the others have the same content. For what is made anew
 * with every edit and rarely differs, as what a plan gives one of its rooms. They have to be plain records and values.
 */
export function memoByContent<First extends object, Rest extends unknown[], Result>(
  compute: (first: First, ...rest: Rest) => Result,
): (first: First, ...rest: Rest) => Result {
  const answersNow = untilForgotten(() => new WeakMap<First, { rest: Rest; result: Result }>());
  return (first, ...rest) => {
    const answers = answersNow();
    const known = answers.get(first);
    if (known && isEqualRecord(known.rest, rest)) return known.result;
    const result = compute(first, ...rest);
    answers.set(first, { rest, result });
    return result;
  };
}

/**
 * Remembers the last answers of a function by what its arguments say: for plain records that are made anew each time
 * they are asked about.
 */
export function memoByText<Args extends unknown[], Result>(
  kept: number,
  compute: (...args: Args) => Result,
): (...args: Args) => Result {
  const answersNow = untilForgotten(() => new Map<string, Result>());
  return (...args) => {
    const answers = answersNow();
    const key = JSON.stringify(args);
    const known = answers.get(key);
    if (known !== undefined) return known;
    const result = compute(...args);
    answers.set(key, result);
    if (answers.size > kept) answers.delete(answers.keys().next().value!);
    return result;
  };
}
