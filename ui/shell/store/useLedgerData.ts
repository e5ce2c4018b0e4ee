import { type DependencyList, useCallback, useEffect } from "react";
import { tavrek } from "#ui/bridge";
import type { Poll } from "#ui/kit/polling/usePolledData";
import { useCashMoves } from "./useCashMoves";
import { useEngineData } from "./useEngineData";

/** `useEngineData` for trading records: they are read again as soon as money has moved or the engine has deleted them. */
export function useLedgerData<Data>(
  ask: () => Promise<Data>,
  periodMs: number,
  inputs: DependencyList = [],
  isEnabled = true,
): Poll<Data> {
  const poll = useEngineData(ask, periodMs, inputs, isEnabled);
  const { invalidate } = poll;
  useCashMoves(useCallback(() => isEnabled && invalidate(), [isEnabled, invalidate]));
  useEffect(() => (isEnabled ? tavrek.app.onDataReset(invalidate) : undefined), [isEnabled, invalidate]);
  return poll;
}
