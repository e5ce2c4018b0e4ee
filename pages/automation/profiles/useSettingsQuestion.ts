import type { ReactNode } from "react";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import { tavrek } from "#ui/bridge";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { useAppSource } from "#ui/shell/store/useApp";
import { readSteadyEquity } from "#ui/shell/store/useCurrentAccount";
import { realTradingQuestion } from "./realTradingQuestion";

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
