import { isAccountLive } from "#model/config/accountMode";
import { failResult } from "#model/results/resultEnvelope";
import { CONFIG_PENDING_TEXT } from "#model/texts/configPendingText";
import type { HostServices } from "../hostServices";

export const OTHER_MODE_TEXT =
  "The app was switched between Paper and Live before this press could be handled. Nothing was sent.";

/**
 * Whether the window that asks showed another mode than the one that holds. A busy window handles a press late, and
 * another one may have switched the app since. Only for what the engine does in whatever mode it is in.
 */
export function isOtherMode({ settings }: HostServices, isPaper: boolean | undefined): boolean {
  return isPaper === isAccountLive(settings.getState().config);
}

/**
 * The refusal of what lets engines trade at once, while the running one may not know yet that they were switched off or
 * the app to Paper.
 */
export function refuseByOldConfig({ isConfigOnItsWay }: HostServices) {
  return isConfigOnItsWay() ? failResult(CONFIG_PENDING_TEXT) : null;
}
