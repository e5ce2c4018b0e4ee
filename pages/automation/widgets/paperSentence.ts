import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";

/** Follows every promise of real orders; empty in Live. */
export function paperSentence(config: AppConfig): string {
  return isAccountLive(config) ? "" : " In Paper it sends nothing.";
}
