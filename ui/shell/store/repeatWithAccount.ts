import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import type { AppSource } from "./appContexts";

/** Of a period: timers don't keep it to the millisecond. */
const SILENT_SHARE = 0.9;

/**
 * Repeats a question about the account's money with each word of the account, until the returned function is called.
 * Whoever asks has the account read too, so that all figures of a window tell of one moment. The period only counts
 * while nothing is heard.
 */
export function repeatWithAccount(app: AppSource, task: () => unknown, periodMs: number): () => void {
  let { account } = app.getSnapshot();
  let askedAt = Date.now();
  let isAsking = false;
  let isOvertaken = false;
  /** What is asked together with the account is of the same moment, so that answer leads to no other question. */
  let isReadTogether = false;

  /** One request at a time; what the account tells meanwhile leads to one more. */
  async function ask(): Promise<void> {
    isOvertaken = isAsking;
    if (isAsking) return;
    isAsking = true;
    askedAt = Date.now();
    await task();
    isAsking = false;
    if (isOvertaken) await ask();
  }

  async function readAccount(): Promise<void> {
    isReadTogether = true;
    await app.getSnapshot().refresh.account();
    isReadTogether = false;
  }

  const isSilent = () => Date.now() - askedAt >= SILENT_SHARE * periodMs;
  const stops = [
    app.subscribe(() => {
      const isNew = app.getSnapshot().account !== account;
      account = app.getSnapshot().account;
      if (isNew && account && !isReadTogether && document.visibilityState !== "hidden") void ask();
      isReadTogether &&= !isNew;
    }),
    // Each with a guard of its own: where one hangs, the other goes on.
    pollWhileVisible(() => isSilent() && readAccount(), periodMs),
    pollWhileVisible(() => isSilent() && ask(), periodMs),
  ];
  void readAccount();
  return () => {
    isOvertaken = false;
    for (const stop of stops) stop();
  };
}
