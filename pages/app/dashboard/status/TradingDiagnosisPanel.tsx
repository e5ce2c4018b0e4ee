import { useIsPaper } from "#ui/shell/store/useConfig";
import { TradingDiagnosis } from "./TradingDiagnosis";
import { useTradingStatus } from "./tradingReport";

export function TradingDiagnosisPanel() {
  const isPaper = useIsPaper();
  const { data, standIn } = useTradingStatus();
  const status = standIn ?? data;
  return status && <TradingDiagnosis status={status} isPaper={isPaper} />;
}
