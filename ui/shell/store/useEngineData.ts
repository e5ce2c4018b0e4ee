import type { DependencyList } from "react";
import { type Poll, usePolledData } from "#ui/kit/polling/usePolledData";
import { useEngineRunning } from "./useEngineRunning";

/** `usePolledData` for what the engine knows: an engine that stops or comes back is another one to ask. */
export function useEngineData<Data>(
  ask: () => Promise<Data>,
  periodMs: number,
  inputs: DependencyList = [],
  isEnabled = true,
): Poll<Data> {
  return usePolledData(ask, periodMs, [useEngineRunning(), ...inputs], isEnabled);
}
