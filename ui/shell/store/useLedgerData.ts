import { type DependencyList, useEffect } from "react";
import { tavrek } from "#ui/bridge";
import type { Poll } from "#ui/kit/polling/usePolledData";
import { useEngineData } from "./useEngineData";

/** `useEngineData` for trading records: they are read again as soon as the engine has deleted them. */
export function useLedgerData<Data>(
  ask: () => Promise<Data>,
  periodMs: number,
  inputs: DependencyList = [],
  isEnabled = true,
): Poll<Data> {
  const poll = useEngineData(ask, periodMs, inputs, isEnabled);
  const { invalidate } = poll;
  useEffect(() => (isEnabled ? tavrek.app.onDataReset(invalidate) : undefined), [isEnabled, invalidate]);
  return poll;
}
