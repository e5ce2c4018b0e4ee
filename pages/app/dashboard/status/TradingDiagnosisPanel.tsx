import { tavrek } from "#ui/bridge";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { TradingDiagnosis } from "./TradingDiagnosis";

const PERIOD_MS = 5000;

export function TradingDiagnosisPanel() {
  const { data, standIn } = useEngineData(["tradingStatus"], () => tavrek.trading.status(), {
    everyMs: PERIOD_MS,
  });
  const status = standIn ?? data;
  return status && <TradingDiagnosis status={status} />;
}
