import type { ReactNode } from "react";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import { tavrek } from "#ui/bridge";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { useAppSource } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { readSteadyEquity } from "#ui/shell/store/useCurrentAccount";
import { realTradingQuestion } from "./realTradingQuestion";
import { findRevealingChoice } from "./settingsChanges";

/** `write` for single settings, which asks before a choice brings others into effect that the page didn't show. */
export function useRevealQuestion(
  scope: ProfileScope,
  write: (patch: ConfigPatch) => Promise<unknown>,
): [write: (patch: ConfigPatch) => Promise<void>, question: ReactNode] {
  const config = useConfig();
  const [mayStore, question] = useSettingsQuestion(scope);
  const writeAsked = async (patch: ConfigPatch) => {
    const choice = findRevealingChoice(scope, config, patch);
    // What is typed is stored at once, also while the window closes.
    if (choice === null || (await mayStore(choice, patch))) await write(patch);
  };
  return [writeAsked, question];
}

/** Asks before settings are stored with which an engine could spend or lose another amount of real money. */
export function useSettingsQuestion(
  scope: ProfileScope,
): [mayStore: (name: string, patch: ConfigPatch) => Promise<boolean>, question: ReactNode] {
  const [confirm, question] = useConfirm();
  const app = useAppSource();
  const mayStore = async (name: string, patch: ConfigPatch) => {
    // Another window may have gone live just now.
    const config = await tavrek.config.get();
    const balanceUsd = readSteadyEquity(app.getSnapshot());
    const apply = (settings: AppConfig) => ({ ...settings, ...patch });
    const change = realTradingQuestion({ name, scope, config, balanceUsd, apply });
    return change === null || confirm(change);
  };
  return [mayStore, question];
}
