/*
 * Lets the user pick an engine, a strategy and a number of days, and passes them to `onRun` on a
 * click. The selectable strategies are derived on each render from the engine and the saved
 * profiles, and the form stores ids rather than strategies. For crypto it also works out the
 * interval each strategy trades and compares it with what was recorded, to warn before a run that
 * would find nothing. Running state and errors come from the parent.
 */
import { Play } from "lucide-react";
import { useState } from "react";
import type { BacktestRequest } from "#model/engine/backtests";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { type Choice, Choices } from "#ui/kit/fields/Choices";
import { FormField } from "#ui/kit/fields/FormField";
import { Select } from "#ui/kit/fields/Select";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { cryptoIntervalOf } from "../crypto/cryptoWindows";
import {
  type BacktestEngine,
  type BacktestStrategy,
  CURRENT_STRATEGY_ID,
  listBacktestStrategies,
} from "./backtestStrategies";
import { lacksSettledWindows, missingWindowsText, type RecordedWindows } from "./noDataTexts";

export interface BacktestSetupProps {
  /**
   * Undefined until the collected statistics have been read.
   */
  recorded: RecordedWindows | undefined;
  isRunning: boolean;
  error: string | null;
  onRun: (engine: BacktestEngine, strategyName: string, request: BacktestRequest) => void;
}

const engineChoices: Choice<BacktestEngine>[] = [
  { id: "crypto15m", label: "Crypto up/down" },
  { id: "main", label: "Main engine (whales + momentum)" },
];

/**
 * In days. The same numbers serve as choice ids, so the chosen id goes into the request as
 * `sinceDays` without conversion.
 */
const backtestWindowDays = [7, 14, 30, 60];
/**
 * Must be one of the lengths above, or no choice would be marked at the start.
 */
const DEFAULT_WINDOW_DAYS = 30;
const windowChoices = backtestWindowDays.map((days) => ({ id: days, label: `${days}d` }));

export function BacktestSetup({ recorded, isRunning, error, onRun }: BacktestSetupProps) {
  const { crypto15mInterval, crypto15mRecordSignals } = useConfig();
  // The app state can still be absent, in which case the list is built without profiles.
  const profiles = useApp(({ state }) => state?.customProfiles);
  const [engine, setEngine] = useState<BacktestEngine>("crypto15m");
  // One chosen id for each engine, so switching back and forth restores the earlier choice. The
  // number of days below is shared.
  const [strategyIds, setStrategyIds] = useState({
    crypto15m: CURRENT_STRATEGY_ID,
    main: CURRENT_STRATEGY_ID,
  });
  const [sinceDays, setSinceDays] = useState(DEFAULT_WINDOW_DAYS);

  const isCrypto = engine === "crypto15m";
  // Built anew on each render, so a profile edited meanwhile is sent with its present settings.
  const strategies = listBacktestStrategies(engine, profiles ?? []);
  // A profile may have been deleted since it was chosen.
  const strategy = strategies.find(({ id }) => id === strategyIds[engine]) ?? strategies[0];

  // The strategy's own interval goes before the configured one: with 15m configured, a profile
  // saved with 4h yields 4h, and the current settings, whose overlay is empty, yield 15m.
  const intervalOf = ({ overlay }: BacktestStrategy) => cryptoIntervalOf(overlay, crypto15mInterval);
  // Gives labels such as "Slow · 4h (no data recorded)". Main strategies have no interval, so
  // their name is enough. The note is a hint and does not block the choice.
  const labelOf = (choice: BacktestStrategy) => {
    if (!isCrypto) return choice.name;
    const interval = intervalOf(choice);
    return `${choice.name} · ${interval}${lacksSettledWindows(interval, recorded) ? " (no data recorded)" : ""}`;
  };

  return (
    <Card header="Setup">
      <div className="tavrek-card-body tavrek-stack">
        <div className="backtest-setup">
          <FormField label="Engine" isGroup className="backtest-engines">
            <Choices choices={engineChoices} chosen={engine} onChoose={setEngine} />
          </FormField>
          <FormField label="Strategy / profile" className="backtest-strategy">
            <Select
              options={strategies.map((choice) => ({ ...choice, label: labelOf(choice) }))}
              value={strategy.id}
              onChange={(id) => setStrategyIds({ ...strategyIds, [engine]: id })}
            />
          </FormField>
          <FormField label="Window" isGroup>
            <Choices choices={windowChoices} chosen={sinceDays} onChoose={setSinceDays} />
          </FormField>
          <GlassButton
            variant="primary"
            icon={isRunning ? undefined : Play}
            wrapClassName="backtest-run"
            isWide
            isBusy={isRunning}
            disabled={isRunning}
            onClick={() => onRun(engine, strategy.name, { sinceDays, config: strategy.overlay })}
          >
            {isRunning ? "Replaying…" : "Run backtest"}
          </GlassButton>
        </div>
        <NoticeBox tone="warn">
          {isCrypto && missingWindowsText(intervalOf(strategy), recorded, crypto15mRecordSignals)}
        </NoticeBox>
        <NoticeBox tone="bad">{error}</NoticeBox>
      </div>
    </Card>
  );
}
