import type { Handler } from "./handlerTable";

const lastInQueue = new Map<string, Promise<unknown>>();

/** Answers the requests of a queue one at a time: a slow one would undo what was asked for after it. */
export function inTurn<Args extends unknown[], Answer>(
  queue: string,
  handler: Handler<Args, Answer>,
): Handler<Args, Answer> {
  return (...request) => {
    const ask = () => handler(...request);
    const turn = Promise.resolve(lastInQueue.get(queue)).then(ask, ask);
    lastInQueue.set(queue, turn);
    return turn;
  };
}
