import { RotateCcw } from "lucide-react";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { formatUsd } from "#ui/kit/formatters";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "#ui/shell/store/useApp";
import { useStore } from "#ui/state/store";
import { SaveProfileButton } from "../../profiles/SaveProfileButton";
import { formatLargeUsd, withUnit } from "../perpsFormatters";
import { perpsBoardCache, selectBuiltBoard } from "../perpsPolling";
import { allPerpsKnobs, simplePerpsKnobs } from "./perpsKnobs";
import { perpsDefaults, perpsPresets } from "./perpsPresets";
import "./perpsSettings.css";

const simpleModeNote = (
  <>
    Pick a preset, choose where it quotes below, set size and the loss stop, link your account and flip it on.
    Ladders, skew, pull triggers and the markout kill switch live in <b>Advanced</b>.
  </>
);

export function PerpsStrategySettings({ isAdvanced }: { isAdvanced: boolean }) {
  const config = useApp(({ config }) => config);
  if (!config) return null;
  return (
    <Card
      className={isAdvanced ? undefined : "perps-simple-settings"}
      header={
        <>
          <h3>Strategy settings</h3>
          <span className="tavrek-hint">changes apply live</span>
          <MarginEstimate config={config} />
        </>
      }
      footer={!isAdvanced && simpleModeNote}
    >
      <PresetBar />
      <SettingsGrid settings={isAdvanced ? allPerpsKnobs : simplePerpsKnobs} config={config} isCompact />
    </Card>
  );
}

function MarginEstimate({ config }: { config: AppConfig }) {
  const score = useStore(perpsBoardCache, (board) => selectBuiltBoard(board)?.myQuoteScore);
  const { perpsMarketCount, perpsSizeUsd, perpsLevels, perpsMaxInventoryUsd, perpsLeverage } = config;
  const marginUsd =
    (perpsMarketCount * (perpsSizeUsd * perpsLevels + perpsMaxInventoryUsd)) / Math.max(1, perpsLeverage);
  return (
    <span className="tavrek-hint">
      needs ≈ <span className="tavrek-num tavrek-ink">{formatUsd(marginUsd)}</span> margin at {perpsLeverage}×
      · your quote scores{" "}
      <span className="tavrek-num tavrek-ink">{withUnit(formatLargeUsd(score), "/side")}</span>
    </span>
  );
}

function PresetBar() {
  const { isBusy, run } = useAction();
  const apply = (patch: ConfigPatch) => run(() => changeConfig(patch));
  return (
    <div className="perps-presets">
      <div className="tavrek-actions">
        {perpsPresets.map(({ id, name, hint, patch }) => (
          <GlassButton key={id} isSmall title={hint} disabled={isBusy} onClick={() => apply(patch)}>
            {name}
          </GlassButton>
        ))}
      </div>
      <div className="tavrek-actions">
        <SaveProfileButton
          isSmall
          scope="perps"
          title="Save these Perps settings as a profile (Profiles → Perps)"
          dialogTitle="Save perps profile"
          dialogText="Saves your current Perps settings — quoting, markets, risk — as a profile (Profiles → Perps). Applying a profile never switches the engine on."
          savedText="Saved perps profile"
        />
        <GlassButton isSmall icon={RotateCcw} disabled={isBusy} onClick={() => apply(perpsDefaults)}>
          Reset
        </GlassButton>
      </div>
    </div>
  );
}
