import { isAccountLive } from "#model/config/accountMode";
import type { HostServices } from "../hostServices";

export const OTHER_MODE_TEXT = "The mode changed meanwhile. Nothing was sent.";

/**
 * Whether the window that asks showed another mode than the one that holds. A busy window handles a press late, and
 * another one may have switched the app since. Only for what the engine does in whatever mode it is in.
 */
export function isOtherMode({ settings }: HostServices, isPaper: boolean | undefined): boolean {
  return isPaper === isAccountLive(settings.getState().config);
}
