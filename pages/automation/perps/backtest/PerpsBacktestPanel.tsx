/*
 * Collects the settings of a replay, sends them over the bridge and shows the runs that come back.
 * One form object holds the values for both modes; `edit` merges changes into it, and
 * `buildBacktestRequest` turns it into a request when the button is pressed. The mode decides
 * whether the lists to combine or the presets checkbox is shown, and whether the button is tied to
 * the number of combinations. A result stays on display until the next reply replaces it.
 */
import { Play, WandSparkles } from "lucide-react";
import { memo, useState } from "react";
import type { PerpsBacktestResult } from "#model/engine/backtests";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { Card } from "#ui/kit/Card";
import { Acknowledgement } from "#ui/kit/fields/Acknowledgement";
import { FormField } from "#ui/kit/fields/FormField";
import { NumberField } from "#ui/kit/fields/NumberField";
import { Select } from "#ui/kit/fields/Select";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { formatCount } from "#ui/kit/shortFormatters";
import { useAction } from "#ui/kit/useAction";
import { PerpsBacktestRuns } from "./PerpsBacktestRuns";
import {
  buildBacktestRequest,
  countCombinations,
  initialBacktestForm,
  MAX_OPTIMIZER_RUNS,
  type PerpsBacktestForm,
  perpsBacktestDays,
  perpsFeeTiers,
} from "./perpsBacktest";
import "./perpsBacktest.css";

/**
 * `edit` merges the top level of the form only, so a change to a nested value such as `sweep` has
 * to bring the whole object along.
 */
interface FieldsProps {
  form: PerpsBacktestForm;
  edit: (change: Partial<PerpsBacktestForm>) => void;
}

const modeOptions = [
  { value: "backtest", label: "Backtest" },
  { value: "optimize", label: "Optimize" },
] as const;
const dayOptions = perpsBacktestDays.map((days) => ({ id: days, label: formatCount(days, "day") }));
/**
 * The tier sent is the label's position in `perpsFeeTiers`, starting at 0, so reordering that list
 * would change what a choice means.
 */
const feeTierOptions = perpsFeeTiers.map((label, tier) => ({ id: tier, label }));
/**
 * The first entry of each pair is a key of the form's `sweep`. `as const` keeps these as literal
 * types, which lets `SweepFields` index the object with them.
 */
const sweepFields = [
  ["dist", "Quote distance (bps)"],
  ["size", "Size per quote ($)"],
  ["skew", "Inventory skew (bps)"],
] as const;

/** Replays past trades with the current settings and the presets, or with every combination of three lists. */
export const PerpsBacktestPanel = memo(function PerpsBacktestPanel() {
  // The panel takes no props and is memoized, so a new reading on the page doesn't render it
  // again. Its state lives as long as it is mounted: switching the page to simple mode discards
  // both the form and the result.
  const [form, setForm] = useState(initialBacktestForm);
  const [latest, setLatest] = useState<{ result: PerpsBacktestResult; serial: number } | null>(null);
  const { isBusy, run } = useAction();
  // The updater form builds on the newest state, so two edits made before the next render both
  // survive.
  const edit: FieldsProps["edit"] = (change) => setForm((form) => ({ ...form, ...change }));
  const isOptimizing = form.mode === "optimize";
  // The product of the three list lengths: 4 distances, 3 sizes and 4 skews give 48. One empty
  // list makes it 0, which disables the button while optimizing; in backtest mode the number has
  // no effect.
  const combinations = countCombinations(form);
  // Names the runs that will happen, not those asked for: 48 combinations read "36 runs". The
  // request still carries the complete lists, and the warning beside the button explains the
  // difference.
  const idleLabel = isOptimizing
    ? `Optimize (${Math.min(combinations, MAX_OPTIMIZER_RUNS)} runs)`
    : "Run backtest";

  // A refused reply is stored as well. The table is drawn for an ok result only, so this is what
  // removes the rows of an earlier run. The reply is also returned, so that `run` can report the
  // refusal. Should the call throw, nothing is stored and the earlier result stays.
  const requestBacktest = async () => {
    const result = await tavrek.perps.backtest(buildBacktestRequest(form));
    // The serial starts at 1 and grows with each reply. As the key of `PerpsBacktestRuns` it
    // forces a fresh mount per result, so nothing that component remembers about old rows carries
    // over to new ones, even when two reports look alike.
    setLatest((latest) => ({ result, serial: (latest?.serial ?? 0) + 1 }));
    return result;
  };

  return (
    <Card
      header={
        <>
          <h3>Backtest</h3>
          <span className="tavrek-hint">
            replays the exchange's real trade tape (up to 30 days) through the engine's own quoting logic
          </span>
          <SegmentedControl
            size="xs"
            value={form.mode}
            options={modeOptions}
            onChange={(mode) => edit({ mode })}
          />
        </>
      }
    >
      <div className="tavrek-card-body tavrek-stack">
        <ReplayFields form={form} edit={edit} />
        {isOptimizing && <SweepFields form={form} edit={edit} />}
        <div className="perps-row">
          {isOptimizing ? (
            <p className="tavrek-hint">
              Every combination runs against your other current settings (max 36). Results rank by net P&L per
              day plus the estimated reward — Apply copies a row's knobs into your settings.{" "}
              {combinations > MAX_OPTIMIZER_RUNS && (
                <span className="tavrek-warn">{combinations} combinations — only the first 36 run.</span>
              )}
            </p>
          ) : (
            <Acknowledgement
              checked={form.comparesPresets}
              onChange={(comparesPresets) => edit({ comparesPresets })}
            >
              Also run every preset for comparison
            </Acknowledgement>
          )}
          <div className="tavrek-actions" {...ignoreRepeats}>
            <GlassButton
              variant="primary"
              icon={isBusy ? undefined : isOptimizing ? WandSparkles : Play}
              isBusy={isBusy}
              disabled={isBusy || (isOptimizing && combinations === 0)}
              onClick={() => run(requestBacktest, { refusal: "Backtest failed" })}
            >
              {isBusy ? "Running…" : idleLabel}
            </GlassButton>
          </div>
        </div>
        {isBusy && (
          <NoticeBox>
            Fetching trade history (paced to stay under the exchange's rate limit) and replaying… a first run
            over many days can take a few minutes; the tape is cached, so reruns are seconds.
          </NoticeBox>
        )}
      </div>
      {latest?.result.ok && <PerpsBacktestRuns key={latest.serial} report={latest.result} />}
    </Card>
  );
});

/**
 * These fields stay in place in both modes, so their values carry over when the mode changes. The
 * markets are kept as typed and are split into symbols when the request is built; blank text sends
 * none.
 */
function ReplayFields({ form, edit }: FieldsProps) {
  return (
    <div className="perps-replay-fields">
      <FormField label="Window">
        <Select options={dayOptions} value={form.days} onChange={(days) => edit({ days })} />
      </FormField>
      <FormField
        label="Markets"
        tooltip="Blank = what the engine would pick with your current selection settings. Or list symbols: BTC-USD, ETH-USD"
      >
        <input
          className="tavrek-input"
          placeholder="engine's picks"
          spellCheck={false}
          value={form.marketsText}
          onChange={({ target }) => edit({ marketsText: target.value })}
        />
      </FormField>
      <FormField label="Fee tier" tooltip="Your 30-day volume tier. Most accounts start at 0.">
        <Select options={feeTierOptions} value={form.feeTier} onChange={(feeTier) => edit({ feeTier })} />
      </FormField>
      <FormField
        label="Queue share"
        tooltip="When a print hits exactly our price and we weren't first in line, the share of it we're assumed to get. Lower = more pessimistic."
      >
        <NumberField
          value={form.queueShare}
          min={0}
          max={1}
          step={0.1}
          onChange={(queueShare) => edit({ queueShare })}
        />
      </FormField>
      <FormField label="Latency" tooltip="Milliseconds between deciding a quote and it resting on the book.">
        <NumberField
          value={form.latencyMs}
          min={0}
          max={10_000}
          step={50}
          suffix="ms"
          onChange={(latencyMs) => edit({ latencyMs })}
        />
      </FormField>
    </div>
  );
}

/**
 * Each list stays plain text while it is edited, so a half-typed "2, " isn't rewritten under the
 * cursor. Numbers are read from it for the count and the request. Spreading `sweep` keeps the
 * other two lists, which `edit` would otherwise drop.
 */
function SweepFields({ form: { sweep }, edit }: FieldsProps) {
  return (
    <div className="tavrek-thirds">
      {sweepFields.map(([name, label]) => (
        <FormField key={name} label={label}>
          <input
            className="tavrek-input tavrek-num"
            value={sweep[name]}
            onChange={({ target }) => edit({ sweep: { ...sweep, [name]: target.value } })}
          />
        </FormField>
      ))}
    </div>
  );
}
