import { type DependencyList, useCallback, useEffect, useLayoutEffect, useRef, useState } from "react";
import { friendlyError } from "../toasts/friendlyError";
import { Freshness } from "./freshness";
import { pollWhileVisible } from "./pollWhileVisible";

export type PartReaders<Parts> = { [Part in keyof Parts]?: () => Promise<Parts[Part]> };

export type PartProblems<Parts> = { [Part in keyof Parts]?: string };

export interface PolledParts<Parts> {
  /** Without those that were never read. */
  parts: Partial<Parts>;
  /** Why something could not be read the last time. */
  problem: string | null;
  /** The same for each part that failed. */
  problems: PartProblems<Parts>;
  /** Reads everything again, even while a request is in flight; resolves when all replies are in. */
  reload: () => Promise<void>;
}

/**
 * Reads several things now, every `periodMs`, and when `inputs` change; each shows as soon as it comes. For what the
 * user changes: a reply from before the change never undoes it on screen. A part that can't be read stays.
 */
export function usePolledParts<Parts extends object>(
  readers: PartReaders<Parts>,
  periodMs: number,
  inputs: DependencyList,
): PolledParts<Parts> {
  const [parts, setParts] = useState<Partial<Parts>>({});
  const [problems, setProblems] = useState<PartProblems<Parts>>({});
  const [freshness] = useState(() => new Freshness<Parts>());
  const lastSettled = useRef(0);
  const newestReaders = useRef(readers);
  useLayoutEffect(() => {
    newestReaders.current = readers;
  });

  const reload = useCallback(async () => {
    const sequence = freshness.nextSequence();
    const readAndShow = async (part: keyof Parts) => {
      const answer = { [part]: await newestReaders.current[part]?.() } as Partial<Parts>;
      const fresh = freshness.keepNewest(answer, sequence);
      setParts((parts) => ({ ...parts, ...fresh }));
    };
    const wanted = Object.keys(newestReaders.current) as (keyof Parts)[];
    const outcomes = await Promise.allSettled(wanted.map(readAndShow));
    if (sequence < lastSettled.current) return;
    lastSettled.current = sequence;
    const failures = outcomes.flatMap((outcome, index) =>
      outcome.status === "rejected" ? [[wanted[index], friendlyError(outcome.reason)]] : [],
    );
    setProblems(Object.fromEntries(failures));
  }, [freshness]);

  useEffect(() => {
    const first = reload();
    return pollWhileVisible(() => first.then(reload), periodMs);
  }, [reload, periodMs, ...inputs]);
  const [problem = null] = Object.values<string | undefined>(problems);
  return { parts, problem, problems, reload };
}
