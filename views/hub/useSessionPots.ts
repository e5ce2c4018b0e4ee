import { useEffect, useRef, useState } from "react";
import { useApp } from "#ui/shell/store/useApp";
import {
  addTallies,
  emptyTally,
  finiteOrNull,
  type SessionTally,
  tallySettled,
} from "../kit/session/sessionFigures";

/**
 * What has settled in this session; null until an engine has said which one it is. Positions that have dropped off the
 * store's list stay counted.
 */
export function useSessionPots(): SessionTally | null {
  const positions = useApp(({ positions }) => positions);
  // Without an account the session's start is unknown, and every position ever settled would be counted.
  const runId = useApp(({ account }) => account && (account.sessionRunId ?? 0));
  const startedAt = useApp(({ account }) => account?.sessionStartedAt);
  const [pots, setPots] = useState<SessionTally | null>(runId === null ? null : emptyTally);
  const run = useRef({ id: runId, counted: new Set<number>() });

  useEffect(() => {
    if (runId === null) return;
    if (run.current.id !== runId) {
      run.current = { id: runId, counted: new Set() };
      setPots(emptyTally);
    }
    const tally = tallySettled(run.current.counted, positions, finiteOrNull(Date.parse(startedAt ?? "")));
    if (tally.wins + tally.losses > 0) setPots((before) => addTallies(before ?? emptyTally, tally));
  }, [positions, runId, startedAt]);

  return pots;
}
