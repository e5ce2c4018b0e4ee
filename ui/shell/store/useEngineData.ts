import { useCallback, useEffect, useState } from "react";
import { pollAlways, pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { type Poll, usePolledData } from "#ui/kit/polling/usePolledData";
import { useStore } from "#ui/state/store";
import { runningEngine } from "./appStoreValue";
import { repeatWithAccount } from "./repeatWithAccount";
import { useApp, useAppSource } from "./useApp";
import { useEngineStarting } from "./useEngineStarting";

export interface EngineData<Data> extends Omit<Poll<Data>, "data"> {
  /** What holds now, such as prices, balances, and whether something runs: null while the engine is down. */
  current: Data | null;
  /** What it said last, which stays while it is down or silent: for what shows its time, such as orders and prices. */
  last: Data | null;
  /** The time of `last`, if that may be outdated. For `AsOf`. */
  asOf: number | null;
  /** While the first answer to this question, or that of a new engine, is on its way. */
  loading: boolean;
  /**
   * What the host says in place of an engine that is down: an empty record, maybe with a note for the user. While one
   * starts there is none: its own answer is awaited.
   */
  standIn: Data | null;
  /** The engine that said `last` has ended. */
  isOutlived: boolean;
  /** Shows in `last` what the answer to a change has told. */
  amend(change: (last: Data) => Data): void;
}

export interface EngineDataOptions {
  /** 0 asks once. */
  everyMs?: number;
  /** Goes on while the window is hidden. */
  whileHidden?: boolean;
  isEnabled?: boolean;
  /**
   * For another filter or period of the same thing: what was shown before stays until there is an answer. Let the
   * answer name its filter where the difference matters.
   */
  keepsPrevious?: boolean;
  /** For figures that stand beside others of the same money: read with each word of the account, all together. */
  followsAccount?: boolean;
}

/** What is asked for, with everything that the answer depends on: `["book", conditionId, side]`. */
type Question = readonly [name: string, ...details: unknown[]];

/** Prices of the last visit are soon outdated. */
const REMEMBERED_MS = 10_000;
/** Sooner than most periods, so that a page is up to date again soon after the engine has come round. */
const RETRY_MS = 5000;

/** Asks the engine. The answer of a visit that has just ended shows until there is a newer one. */
export function useEngineData<Data>(
  question: Question,
  ask: () => Promise<Data>,
  options: EngineDataOptions = {},
): EngineData<Data> {
  const { everyMs = 0, whileHidden = false, isEnabled = true, keepsPrevious = false } = options;
  const { followsAccount = false } = options;
  const app = useAppSource();
  const { answers } = app;
  const forgettings = useStore(answers.forgettings);
  const engine = useApp(runningEngine);
  const isStarting = useEngineStarting();
  const key = JSON.stringify(question);
  const inputs = [key, engine, forgettings];
  const repeat = whileHidden ? pollAlways : pollWhileVisible;
  const follow: typeof repeat = useCallback((...polling) => repeatWithAccount(app, ...polling), [app]);
  const period = followsAccount ? follow : repeat;
  const poll = usePolledData(() => answers.ask(key, ask), everyMs, inputs, isEnabled, period);
  const { error, reload } = poll;
  const isFailing = isEnabled && error !== null;
  useEffect(() => {
    if (isFailing) return repeat(reload, RETRY_MS);
  }, [isFailing, repeat, reload]);

  useStore(answers.amendments);
  const amend = useCallback((change: (last: Data) => Data) => answers.amend(key, change), [answers, key]);

  const own = answers.find<Data>(key);
  const [answeredKey, setAnsweredKey] = useState(key);
  if (own && answeredKey !== key) setAnsweredKey(key);
  const last = own ?? (keepsPrevious ? answers.find<Data>(answeredKey) : null);

  const newest = poll.data?.question === key ? poll.data : null;
  const isRecent = newest !== null || (last !== null && Date.now() - last.at < REMEMBERED_MS);
  const current = isRecent && last?.engine === engine ? last : null;
  return {
    ...poll,
    current: current?.data ?? null,
    last: last?.data ?? null,
    error: isStarting ? null : error,
    loading: (poll.loading || (isStarting && isEnabled)) && (own === null || current === null),
    asOf: last && (!current || error) ? last.at : null,
    isOutlived: last !== null && last.engine !== engine,
    amend,
    standIn: newest?.engine === null && !isStarting ? newest.data : null,
  };
}
