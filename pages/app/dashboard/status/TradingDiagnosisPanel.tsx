import { useConfig } from "#ui/shell/store/useConfig";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { TradingDiagnosis } from "./TradingDiagnosis";
import { useTradingStatus } from "./tradingReport";

export function TradingDiagnosisPanel() {
  const config = useConfig();
  const balanceUsd = useCurrentAccount()?.totalUsd ?? null;
  const { data, standIn } = useTradingStatus();
  const status = standIn ?? data;
  return status && <TradingDiagnosis status={status} config={config} balanceUsd={balanceUsd} />;
}
