import { steadyEquity } from "#model/engine/accountEquity";
import type { TradingStatus } from "#model/engine/tradingStatus";
import { useConfig } from "#ui/shell/store/useConfig";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { TradingDiagnosis } from "./TradingDiagnosis";

export function TradingDiagnosisPanel({ reading }: { reading: EngineData<TradingStatus> }) {
  const config = useConfig();
  const balanceUsd = steadyEquity(useCurrentAccount());
  const status = reading.standIn ?? reading.data;
  return status && <TradingDiagnosis status={status} config={config} balanceUsd={balanceUsd} />;
}
