/*
 * Shows the limits that hold for all scripts and lets the user change them. Each change goes to
 * the config first and then to the parent through `onChanged`. Below stands a warning that names
 * the enabled and armed scripts while the account is live, or else a plain hint.
 */
import { isAccountLive } from "#model/config/accountMode";
import type { ConfigPatch } from "#model/config/appConfig";
import type { ScriptRecord } from "#model/engine/scripts";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import { useConfig } from "#ui/shell/store/useConfig";
import { scriptRailSettings } from "./scriptRailSettings";

interface ScriptRailsProps {
  scripts: readonly ScriptRecord[] | null;
  onChanged: () => void;
}

/** The master switch and the limits of all scripts. */
export function ScriptRails({ scripts, onChanged }: ScriptRailsProps) {
  const config = useConfig();
  const armed = scripts?.filter(({ enabled, dryRun }) => enabled && !dryRun) ?? [];
  // Alpha enabled and armed beside Beta enabled in shadow gives "Alpha". With none, or before the
  // list is read, it is an empty string, which picks the hint below.
  const armedNames = armed.map(({ name }) => name).join(", ");
  const write = async (patch: ConfigPatch) => {
    // Awaited, so that the parent hears of it when the new limits are in place; if this rejects,
    // `onChanged` isn't called.
    await changeConfig(patch);
    onChanged();
  };
  return (
    <Card className={joinClasses("scripts-rails", config.scriptsLiveEnabled && "tavrek-lit is-bad")}>
      <SettingsGrid settings={scriptRailSettings} config={config} write={write} isCompact />
      {armedNames && isAccountLive(config) ? (
        <p className="tavrek-hint tavrek-warn">
          Enabled and armed, so “Scripts live” {config.scriptsLiveEnabled ? "lets" : "would let"} them trade:{" "}
          {armedNames}
        </p>
      ) : (
        <p className="tavrek-hint">(these apply to every script and cannot be raised from inside one)</p>
      )}
    </Card>
  );
}
