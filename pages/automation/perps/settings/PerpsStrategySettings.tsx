/*
 * Shows the strategy settings of the Perps engine under a summary of the margin they need and the
 * score they earn. The score comes from outside and can change with every poll, while the controls
 * depend only on the config and the mode, so they are a memoized component of their own. The
 * preset bar stands above the knobs in both modes; below it, Advanced shows one grid per group,
 * and the simple mode a single grid with a note.
 */
import { memo } from "react";
import type { AppConfig } from "#model/config/appConfig";
import type { Maybe } from "#model/engine/maybe";
import { formatUsd } from "#ui/kit/formatters";
import { PresetBar } from "../../widgets/PresetBar";
import { KnobGrid, SettingsNote, StrategySettingsCard } from "../../widgets/strategySettings";
import { formatLargeUsd, withUnit } from "../perpsFormatters";
import { advancedPerpsKnobs, simplePerpsKnobs } from "./perpsKnobs";
import { perpsDefaults, perpsPresets } from "./perpsPresets";
import "./perpsSettings.css";

/**
 * What the memoized controls get. `quoteScore` is kept out of it, since a new score would render
 * every knob again.
 */
interface KnobsProps {
  config: AppConfig;
  isAdvanced: boolean;
}

export interface PerpsStrategySettingsProps extends KnobsProps {
  /** The reward score of one side of a quote with these settings. */
  quoteScore: Maybe<number>;
}

const saveProfile = {
  scope: "perps",
  title: "Save these Perps settings as a profile (Profiles → Perps)",
  dialogTitle: "Save perps profile",
  dialogText:
    "Saves your current Perps settings — quoting, markets, risk — as a profile (Profiles → Perps). Applying a profile never switches the engine on.",
  savedText: "Saved perps profile",
} as const;

export function PerpsStrategySettings({ config, isAdvanced, quoteScore }: PerpsStrategySettingsProps) {
  return (
    <StrategySettingsCard
      className={isAdvanced ? undefined : "perps-simple-settings"}
      summary={
        <span className="tavrek-hint">
          needs ≈ <span className="tavrek-num tavrek-ink">{formatUsd(estimateMarginUsd(config))}</span> margin
          at {config.perpsLeverage}× · your quote scores{" "}
          <span className="tavrek-num tavrek-ink">{withUnit(formatLargeUsd(quoteScore), "/side")}</span>
        </span>
      }
    >
      <Controls config={config} isAdvanced={isAdvanced} />
    </StrategySettingsCard>
  );
}

/** Memoized: the card around it renders with every poll. */
const Controls = memo(function Controls({ config, isAdvanced }: KnobsProps) {
  // The group titles serve as React keys, so no two groups may share one.
  return (
    <>
      <PresetBar presets={perpsPresets} resetPatch={perpsDefaults} saveProfile={saveProfile} />
      {isAdvanced ? (
        advancedPerpsKnobs.map((group) => <KnobGrid key={group.title} {...group} config={config} />)
      ) : (
        <>
          <KnobGrid knobs={simplePerpsKnobs} config={config} />
          <SettingsNote>
            <p className="tavrek-hint">
              Pick a preset, choose where it quotes below, set size and the loss stop, link your account and
              flip it on. Ladders, skew, pull triggers and the markout kill switch live in{" "}
              <b className="tavrek-soft">Advanced</b>.
            </p>
          </SettingsNote>
        </>
      )}
    </>
  );
});

/** With one side's quotes resting and a full inventory in every market that is quoted. */
function estimateMarginUsd(config: AppConfig): number {
  // A manual choice counts the ticked markets: with none ticked the estimate is zero, whatever
  // `perpsMarketCount` holds.
  const marketCount =
    config.perpsSelectMode === "manual" ? config.perpsMarkets.length : config.perpsMarketCount;
  // The size counts once per level, the inventory cap once per market. $100 on 2 levels with a
  // $400 cap makes $600 a market, so 4 markets at 3× need 4 × 600 / 3 = $800.
  const exposureUsd = config.perpsSizeUsd * config.perpsLevels + config.perpsMaxInventoryUsd;
  // Leverage below 1 counts as 1, so a zero can't turn the estimate into Infinity.
  return (marketCount * exposureUsd) / Math.max(1, config.perpsLeverage);
}
