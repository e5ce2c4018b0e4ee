import type { ReactNode } from "react";
import type { ConfigPatch } from "#model/config/appConfig";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { useConfig } from "#ui/shell/store/useConfig";
import { realTradingQuestion } from "./realTradingQuestion";

/** Asks before settings are stored with which an engine could spend or lose another amount of real money. */
export function useSettingsQuestion(
  scope: ProfileScope,
): [mayStore: (name: string, patch: ConfigPatch) => Promise<boolean>, question: ReactNode] {
  const config = useConfig();
  const [confirm, question] = useConfirm();
  const mayStore = async (name: string, patch: ConfigPatch) => {
    const change = realTradingQuestion(name, scope, config, (settings) => ({ ...settings, ...patch }));
    return change === null || confirm(change);
  };
  return [mayStore, question];
}
