// One thing at a time: what works on the open project's file waits for its turn, and can be given up there.

export interface Turn {
  /**
   * Waits for an answer, of the folder or of the user. Without one after `limitMs` the turn gives up by itself.
   * Nothing behind the wait of a turn that was given up ever runs.
   */
  wait: <Answer>(answer: Promise<Answer>, limitMs?: number) => Promise<Answer>;
}

export interface Turns {
  /**
   * Runs the work once everything before it is done; gives what it gives, or nothing when it was given up.
   * `asked`: the user waits for it.
   */
  run: <Result>(
    about: string,
    asked: boolean,
    work: (turn: Turn) => Promise<Result>,
  ) => Promise<Result | undefined>;
  /** What the user waits for now, as a sentence for him; "" when for nothing. */
  waitingFor: () => string;
  /** Stops waiting for the turn that runs now. An answer that still comes changes nothing. */
  giveUp: () => void;
}

/** `later` runs something after so many ms and gives the way to call that off; `tell` hears of every change. */
export function turns(later: (run: () => void, ms: number) => () => void, tell: () => void): Turns {
  let last: Promise<unknown> = Promise.resolve();
  let running: { about: string; giveUp: () => void } | undefined;
  /** What the user waits for, one after the other. */
  let asked: string[] = [];

  const takeTurn = async <Result>(about: string, work: (turn: Turn) => Promise<Result>) => {
    let isOver = false;
    let giveUp = () => {};
    const givenUp = new Promise<undefined>((resolve) => {
      giveUp = () => {
        isOver = true;
        resolve(undefined);
      };
    });
    const wait: Turn['wait'] = (answer, limitMs) =>
      new Promise((resolve, reject) => {
        const stop = limitMs === undefined ? () => {} : later(giveUp, limitMs);
        const settle =
          <Value>(pass: (value: Value) => void) =>
          (value: Value) => {
            stop();
            if (!isOver) pass(value);
          };
        answer.then(settle(resolve), settle(reject));
      });
    running = { about, giveUp };
    tell();
    try {
      return await Promise.race([work({ wait }), givenUp]);
    } finally {
      running = undefined;
    }
  };

  return {
    run(about, isAsked, work) {
      if (isAsked) asked = [...asked, about];
      tell();
      const result = last
        .then(() => takeTurn(about, work))
        .finally(() => {
          if (isAsked) asked = asked.slice(1);
          tell();
        });
      last = result.catch(() => {});
      return result;
    },
    waitingFor: () => (asked[0] === undefined ? '' : running?.about || asked[0]),
    giveUp: () => running?.giveUp(),
  };
}
