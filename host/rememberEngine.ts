import { existsSync } from "node:fs";
import { join } from "node:path";
import { accountPaperPatch, isAccountLive } from "#model/config/accountMode";
import { changeState, storeConfig } from "./changeSettings";
import type { HostServices } from "./hostServices";

/**
 * Notes which engine is about to start. A real one that follows the practice engine begins in Paper: nobody who tries
 * out Live with imaginary money means to spend the real one. Throws when that can't be saved.
 */
export function rememberEngine(host: HostServices, dataFolder: string, isPractice = false): void {
  const { config, lastEngine } = host.settings.getState();
  if (isPractice) {
    if (lastEngine !== "practice") changeState(host, { lastEngine: "practice" });
    return;
  }
  const wasPractice = lastEngine === "practice" || (lastEngine === null && hasPractised(dataFolder));
  if (wasPractice && isAccountLive(config)) {
    // In one step: after a crash between two, the next start would take Live for the user's choice.
    void storeConfig(host, (settings) =>
      settings.patchConfig(accountPaperPatch, { lastEngine: "realMovedToPaper" }),
    );
  } else if (wasPractice || lastEngine === null) {
    changeState(host, { lastEngine: "real" });
  }
}

/** The practice engine keeps its records there. */
function hasPractised(dataFolder: string): boolean {
  return existsSync(join(dataFolder, "data", "practice"));
}
