import { tavrek } from "#ui/bridge";
import { useLastKnown } from "#ui/kit/polling/useLastKnown";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { TradingDiagnosis } from "./TradingDiagnosis";

const PERIOD_MS = 5000;

export function TradingDiagnosisPanel() {
  const { data } = useEngineData(() => tavrek.trading.status(), PERIOD_MS);
  const status = useLastKnown(data);
  return status && <TradingDiagnosis status={status} />;
}
