import type { AppConfig, ConfigPatch } from "./appConfig";

// Each switch writes one key: engines and agents keep what they are set to.
export const accountLivePatch = { accountMode: "live" } as const satisfies ConfigPatch;
export const accountPaperPatch = { accountMode: "paper" } as const satisfies ConfigPatch;

/** Whether orders spend real money. They never do in Paper, whatever engines and agents are set to. */
export function isAccountLive({ accountMode }: Pick<AppConfig, "accountMode">): boolean {
  return accountMode === "live";
}
