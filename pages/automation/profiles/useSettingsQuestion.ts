/*
 * Supplies a check to await before a patch of settings is stored, along with the dialog element
 * that the caller has to render for the question to appear. The check resolves to true at once if
 * the account is not live or the engine is off; otherwise the user's answer decides.
 */
import type { ReactNode } from "react";
import { describeStakes } from "#model/agents/goLive/describeStakes";
import { isAccountLive } from "#model/config/accountMode";
import type { ConfigKey, ConfigPatch } from "#model/config/appConfig";
import { profileScopes } from "#model/profiles/profileScopes";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { useConfig } from "#ui/shell/store/useConfig";

/** Asks before an engine that spends real money gets a named set of other settings. */
export function useSettingsQuestion(
  scope: ProfileScope,
): [mayStore: (name: string, patch: ConfigPatch) => Promise<boolean>, question: ReactNode] {
  const config = useConfig();
  const [confirm, question] = useConfirm();
  const mayStore = async (name: string, patch: ConfigPatch) => {
    if (!isAccountLive(config) || !config[profileScopes[scope].switchKey]) return true;
    // The stakes are those of the config as it would be with the patch applied, not of the current
    // one.
    const stakes = describeStakes(scope, { ...config, ...patch });
    const keys = Object.keys(patch) as ConfigKey[];
    // A script key that is in the patch but keeps its value does not add the sentence about
    // scripts.
    const setsScripts = keys.some((key) => key.startsWith("script") && patch[key] !== config[key]);
    return confirm({
      title: `Apply "${name}"?`,
      body: `The ${scope} engine trades by it at once: ${stakes}.${setsScripts ? " It also sets the limits of all scripts." : ""}`,
      confirmLabel: "Apply",
      danger: true,
    });
  };
  return [mayStore, question];
}
