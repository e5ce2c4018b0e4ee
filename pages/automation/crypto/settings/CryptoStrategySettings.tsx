import { RotateCcw, SlidersHorizontal, Zap } from "lucide-react";
import { memo } from "react";
import type { AppConfig } from "#model/config/appConfig";
import type { CryptoSizing } from "#model/engine/crypto";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import { formatCount } from "#ui/kit/shortFormatters";
import { useAction } from "#ui/kit/useAction";
import { SaveProfileButton } from "../../profiles/SaveProfileButton";
import { advancedKnobs } from "./advancedKnobs";
import { CryptoSizingStrip } from "./CryptoSizingStrip";
import { cryptoDefaults } from "./cryptoDefaults";
import { cryptoPresets } from "./cryptoPresets";
import { simpleKnobs } from "./simpleKnobs";
import "./settings.css";

interface LiveBadgesProps {
  liveSignalCount: number;
  spotSource: string;
  spotOk: boolean;
  hoursOk: boolean;
}

interface KnobsProps {
  config: AppConfig;
  isAdvanced: boolean;
}

export interface CryptoStrategySettingsProps extends LiveBadgesProps, KnobsProps {
  sizing: CryptoSizing | null | undefined;
}

export function CryptoStrategySettings({
  config,
  isAdvanced,
  sizing,
  ...badges
}: CryptoStrategySettingsProps) {
  return (
    <Card
      header={
        <>
          <SlidersHorizontal className="tavrek-icon tavrek-muted" aria-hidden />
          <h3>Strategy settings</h3>
          <span className="tavrek-hint">changes apply live</span>
          <LiveBadges {...badges} />
        </>
      }
    >
      <Controls config={config} isAdvanced={isAdvanced} />
      <CryptoSizingStrip
        sizing={sizing}
        mode={config.crypto15mSizingMode}
        orderSize={config.crypto15mOrderSize}
      />
      {config.crypto15mDirectionMode === "contrarian" && (
        <div className="crypto-settings-note">
          <NoticeBox tone="warn">
            Contrarian: when a side is an extreme favorite (≥ threshold) the executor buys the CHEAP opposite
            side — a low-win, high-payoff longshot. Set stop-loss to 0 to hold to settlement.
          </NoticeBox>
        </div>
      )}
    </Card>
  );
}

function LiveBadges({ liveSignalCount, spotSource, spotOk, hoursOk }: LiveBadgesProps) {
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
  return (
    <>
      <PresetRow />
      {config.crypto15mUseRules && <RulesOnNotice />}
      {isAdvanced ? (
        advancedKnobs.map(({ title, knobs }) => (
          <div key={title} className="crypto-knob-group">
            <h4 className="tavrek-label">{title}</h4>
            <SettingsGrid settings={knobs} config={config} isCompact />
          </div>
        ))
      ) : (
        <div className="crypto-knob-group">
          <SettingsGrid settings={simpleKnobs} config={config} isCompact />
          <p className="tavrek-hint crypto-settings-note">
            Pick a preset above, tune the direction and entry band, set your bet size and safety caps, flip
            the executor on — that's it. Take-profits, streak sizing, indicator gates, model tuning, custom
            rules, and backtesting live in <b className="tavrek-soft">Advanced</b> (top right).
          </p>
        </div>
      )}
    </>
  );
});

function PresetRow() {
  const { isBusy, run } = useAction();
  const change = useConfigChange();
  return (
    <div className="crypto-presets">
      {cryptoPresets.map(({ id, name, hint, patch }) => (
        <GlassButton
          key={id}
          isSmall
          title={hint}
          disabled={isBusy}
          onClick={() => run(() => changeConfig(patch))}
        >
          {name}
        </GlassButton>
      ))}
      <div className="tavrek-actions">
        <SaveProfileButton
          isSmall
          scope="crypto"
          title="Save these crypto settings as a profile (Profiles → Crypto market)"
          dialogTitle="Save crypto profile"
          dialogText="Saves your current 15m-crypto settings as a profile (find it under Profiles → Crypto market)."
          savedText="Saved crypto profile"
        />
        <GlassButton isSmall icon={RotateCcw} onClick={() => change(cryptoDefaults)}>
          Reset
        </GlassButton>
      </div>
    </div>
  );
}

function RulesOnNotice() {
  const change = useConfigChange();
  return (
    <div className="crypto-settings-note">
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
    </div>
  );
}
