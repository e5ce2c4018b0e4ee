import { isAccountLive } from "#model/config/accountMode";
import {
  describeEngine,
  type EngineReport,
  type EngineState,
  type EngineTexts,
  findObstacle,
} from "#model/engine/engineState";
import { useOnChange } from "#ui/kit/useOnChange";
import { useApp } from "#ui/shell/store/useApp";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useConfig } from "#ui/shell/store/useConfig";
import { useSteadyEquity } from "#ui/shell/store/useCurrentAccount";
import type { EngineData } from "#ui/shell/store/useEngineData";

export interface EngineStateOptions<Reply> {
  isEnabled: boolean;
  /** What the page asks the engine, and how its answer is read. */
  reading: EngineData<Reply>;
  readReport: (reply: NonNullable<Reply>, isPaper: boolean) => EngineReport;
  texts: EngineTexts;
}

/** What an engine does now. It is asked again after every change of the settings. */
export function useEngineState<Reply>({
  isEnabled,
  reading: { current, error, invalidate },
  readReport,
  texts,
}: EngineStateOptions<Reply>): EngineState & { willTrade: boolean } {
  const config = useConfig();
  const balanceUsd = useSteadyEquity();
  const isPaper = !isAccountLive(config);
  const configError = useApp(({ backend }) => backend.configError);
  const isBackendRunning = useBackendRunning();
  useOnChange(config, invalidate);

  const isSilent = !isPaper && isBackendRunning && (current === null || error !== null);
  const situation = {
    isEnabled,
    config,
    balanceUsd,
    isBackendRunning,
    configError,
    report: current ? readReport(current, isPaper) : null,
    problem: error,
  };
  return {
    ...describeEngine(situation, texts),
    /** Nothing known would hold it back once it is switched on. One that says nothing may well trade. */
    willTrade: isSilent || findObstacle(situation, texts) === null,
  };
}
