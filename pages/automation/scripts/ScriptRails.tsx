import { isAccountLive } from "#model/config/accountMode";
import type { ConfigPatch } from "#model/config/appConfig";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import { useConfig } from "#ui/shell/store/useConfig";
import { useStore } from "#ui/state/store";
import type { ScriptsStore } from "./ScriptsStore";
import { scriptRailSettings } from "./scriptRailSettings";

/** The master switch and the limits of all scripts. */
export function ScriptRails({ store, onChanged }: { store: ScriptsStore; onChanged: () => void }) {
  const config = useConfig();
  const armedNames = useStore(store, ({ scripts }) =>
    scripts
      ?.filter(({ enabled, dryRun }) => enabled && !dryRun)
      .map(({ name }) => name)
      .join(", "),
  );
  const write = async (patch: ConfigPatch) => {
    await changeConfig(patch);
    onChanged();
  };
  return (
    <Card className={joinClasses("scripts-rails", config.scriptsLiveEnabled && "tavrek-lit is-bad")}>
      <SettingsGrid settings={scriptRailSettings} config={config} write={write} isCompact />
      <p className="tavrek-hint">(these apply to every script and cannot be raised from inside one)</p>
      {armedNames && isAccountLive(config) && (
        <p className="tavrek-warn">Enabled and armed, so “Scripts live” lets them trade: {armedNames}</p>
      )}
    </Card>
  );
}
