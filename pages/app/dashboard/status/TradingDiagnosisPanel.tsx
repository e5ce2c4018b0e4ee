/*
 * Picks one status out of a reading and hands it to the diagnosis with settings and balance;
 * without a status nothing is rendered.
 */
import type { TradingStatus } from "#model/engine/tradingStatus";
import { useConfig } from "#ui/shell/store/useConfig";
import { useSteadyEquity } from "#ui/shell/store/useCurrentAccount";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { TradingDiagnosis } from "./TradingDiagnosis";

export function TradingDiagnosisPanel({ reading }: { reading: EngineData<TradingStatus> }) {
  const config = useConfig();
  const balanceUsd = useSteadyEquity();
  const status = reading.standIn ?? reading.current;
  return status && <TradingDiagnosis status={status} config={config} balanceUsd={balanceUsd} />;
}
