import { tavrek } from "#ui/bridge";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { useLastAnswer } from "#ui/shell/store/useLastAnswer";
import { TradingDiagnosis } from "./TradingDiagnosis";

const PERIOD_MS = 5000;

export function TradingDiagnosisPanel() {
  const { data } = useEngineData(() => tavrek.trading.status(), PERIOD_MS);
  const status = useLastAnswer(data);
  return status && <TradingDiagnosis status={status} />;
}
