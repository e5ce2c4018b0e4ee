/*
 * Draws the settings card of the crypto strategy, from status badges down to the knobs.
 * Configuration and engine data arrive together as props and are then split: the badges get the
 * markets, the controls get the configuration, and the sizing strip gets some of both. That split
 * lets the memoized controls skip renders in which only engine data changed. Edits go out through
 * the preset bar, the knob grids and the rules notice, and come back as a new config prop.
 */
import { Zap } from "lucide-react";
import { memo } from "react";
import type { AppConfig } from "#model/config/appConfig";
import type { Crypto15mSnapshot, CryptoSizing } from "#model/engine/crypto";
import { joinClasses } from "#ui/glass/joinClasses";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { formatCount } from "#ui/kit/shortFormatters";
import { PresetBar } from "../../widgets/PresetBar";
import { KnobGrid, SettingsNote, StrategySettingsCard } from "../../widgets/strategySettings";
import { advancedKnobs } from "./advancedKnobs";
import { CryptoSizingStrip } from "./CryptoSizingStrip";
import { cryptoDefaults } from "./cryptoDefaults";
import { cryptoPresets } from "./cryptoPresets";
import { simpleKnobs } from "./simpleKnobs";
import "./settings.css";

interface LiveBadgesProps {
  markets: Crypto15mSnapshot | null;
}

/**
 * Holds nothing that comes from the engine. A polled value added here would make the controls
 * render with each poll and defeat their memo.
 */
interface KnobsProps {
  config: AppConfig;
  isAdvanced: boolean;
}

export interface CryptoStrategySettingsProps extends LiveBadgesProps, KnobsProps {
  sizing: CryptoSizing | null | undefined;
}

/**
 * Kept at module level, so PresetBar receives the same object on every render.
 */
const saveProfile = {
  scope: "crypto",
  title: "Save these crypto settings as a profile (Profiles → Crypto market)",
  dialogTitle: "Save crypto profile",
  dialogText: "Saves your current 15m-crypto settings as a profile (find it under Profiles → Crypto market).",
  savedText: "Saved crypto profile",
} as const;

/**
 * The strip's mode and order size are read from the configuration, so an edit shows there before
 * the engine has recorded it.
 */
export function CryptoStrategySettings({ config, isAdvanced, markets, sizing }: CryptoStrategySettingsProps) {
  return (
    <StrategySettingsCard summary={<LiveBadges markets={markets} />}>
      <Controls config={config} isAdvanced={isAdvanced} />
      <CryptoSizingStrip
        sizing={sizing}
        mode={config.crypto15mSizingMode}
        orderSize={config.crypto15mOrderSize}
      />
      {config.crypto15mDirectionMode === "contrarian" && (
        <SettingsNote>
          <NoticeBox tone="warn">
            Contrarian: when a side is an extreme favorite (≥ threshold) the executor buys the CHEAP opposite
            side — a low-win, high-payoff longshot. Set stop-loss to 0 to hold to settlement.
          </NoticeBox>
        </SettingsNote>
      )}
    </StrategySettingsCard>
  );
}

function LiveBadges({ markets }: LiveBadgesProps) {
  // Keeps the hint beside it in its place.
  if (!markets) return <div />;
  // Defaults fill in for undefined only. A left-out spotOk or hoursOk counts as true, so no
  // warning appears, whereas a null would be falsy and raise one.
  const { assets, spotSource = "cryptocompare", spotOk = true, hoursOk = true } = markets;
  // Counts assets that carry a signal; at zero the pill is left out instead of reading "0 live
  // signals".
  const liveSignalCount = assets.filter(({ signal }) => signal).length;
  return (
    <div className="crypto-badges">
      {liveSignalCount > 0 && (
        <Pill tone="win">
          <Zap size={12} aria-hidden />
          {formatCount(liveSignalCount, "live signal")}
        </Pill>
      )}
      {!hoursOk && <Pill tone="warn">outside trading hours</Pill>}
      <span className={joinClasses("tavrek-dot", spotOk ? "is-win" : "is-warn")} />
      <span className={joinClasses("tavrek-hint", !spotOk && "tavrek-warn")}>
        spot: {spotSource}
        {!spotOk && " (down)"}
      </span>
    </div>
  );
}

/** Memoized: the card around it renders with every poll. */
const Controls = memo(function Controls({ config, isAdvanced }: KnobsProps) {
  // Presets and the rules notice stay in both modes. Advanced draws one grid per group, keyed by
  // title, so titles must be unique; simple mode draws a single grid.
  return (
    <>
      <PresetBar presets={cryptoPresets} resetPatch={cryptoDefaults} saveProfile={saveProfile} />
      {config.crypto15mUseRules && <RulesOnNotice />}
      {isAdvanced ? (
        advancedKnobs.map((group) => <KnobGrid key={group.title} {...group} config={config} />)
      ) : (
        <>
          <KnobGrid knobs={simpleKnobs} config={config} />
          <SettingsNote>
            <p className="tavrek-hint">
              Pick a preset above, tune the direction and entry band, set your bet size and safety caps, flip
              the executor on — that's it. Take-profits, streak sizing, indicator gates, model tuning, custom
              rules, and backtesting live in <b className="tavrek-soft">Advanced</b> (top right).
            </p>
          </SettingsNote>
        </>
      )}
    </>
  );
});

/**
 * Turning the rules off writes the switch alone and leaves crypto15mRules out of the patch, so the
 * patch does not clear the conditions. The notice goes away once the configuration comes back with
 * the switch off, because the controls draw it on that condition.
 */
function RulesOnNotice() {
  const change = useConfigChange();
  return (
    <SettingsNote>
      <NoticeBox tone="warn">
        <b>Custom entry rules are ON</b> — the conditions in “Custom entry rules (advanced)” decide entry. The{" "}
        <code className="tavrek-num">Entry window</code> and <code className="tavrek-num">Min move Δ</code>{" "}
        here are <b>ignored</b>; <code className="tavrek-num">Favorite≥</code> and{" "}
        <code className="tavrek-num">Skip above</code> still apply as a safety floor/cap.{" "}
        <button type="button" className="tavrek-link" onClick={() => change({ crypto15mUseRules: false })}>
          Turn rules off
        </button>{" "}
        to trade by these knobs instead.
      </NoticeBox>
    </SettingsNote>
  );
}
