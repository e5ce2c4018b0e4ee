import { useEffect } from "react";
import { tavrek } from "../../../../ui/bridge";
import { usePolledData } from "../../../../ui/kit/usePolledData";
import { useApp } from "../../../../ui/shell/store/useApp";
import { TradingDiagnosis } from "./TradingDiagnosis";

const PERIOD_MS = 5000;

export function TradingDiagnosisPanel() {
  const engineStatus = useApp(({ backend }) => backend.status);
  const { data, reload } = usePolledData(() => tavrek.trading.status(), PERIOD_MS);
  // biome-ignore lint/correctness/useExhaustiveDependencies: an engine that starts or stops changes the answer
  useEffect(reload, [engineStatus]);
  return data && <TradingDiagnosis status={data} />;
}
