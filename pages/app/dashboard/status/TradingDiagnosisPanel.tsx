import type { TradingStatus } from "#model/engine/tradingStatus";
import { useConfig, useIsConfigUnconfirmed } from "#ui/shell/store/useConfig";
import { useSteadyEquity } from "#ui/shell/store/useCurrentAccount";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { TradingDiagnosis } from "./TradingDiagnosis";

export function TradingDiagnosisPanel({ reading }: { reading: EngineData<TradingStatus> }) {
  const config = useConfig();
  const balanceUsd = useSteadyEquity();
  const isConfigPending = useIsConfigUnconfirmed();
  const status = reading.standIn ?? reading.data;
  if (!status) return null;
  return (
    <TradingDiagnosis
      status={status}
      config={config}
      balanceUsd={balanceUsd}
      isConfigPending={isConfigPending}
    />
  );
}
