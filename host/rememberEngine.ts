import { existsSync } from "node:fs";
import { join } from "node:path";
import { accountPaperPatch, isAccountLive } from "#model/config/accountMode";
import { normalizeConfig } from "#model/config/normalizeConfig";
import { changeState } from "./changeSettings";
import type { HostServices } from "./hostServices";

/**
 * Notes which engine is about to start. A real one that follows the practice engine begins in Paper: nobody who tries
 * out Live with imaginary money means to spend the real one. Throws when that can't be saved, or that practice began.
 */
export function rememberEngine(host: HostServices, dataFolder: string, isPractice = false): void {
  const { config, lastEngine } = host.settings.getState();
  const wasPractice = lastEngine === "practice" || (lastEngine === null && hasPractised(dataFolder));
  if (isPractice) {
    if (lastEngine !== "practice") changeState(host, { lastEngine: "practice" });
  } else if (wasPractice && isAccountLive(config)) {
    // In one step, or not at all: else the next start would take the mode that it finds for the user's choice.
    changeState(host, {
      config: normalizeConfig({ ...config, ...accountPaperPatch }),
      lastEngine: "realMovedToPaper",
    });
  } else if (wasPractice || lastEngine === null) {
    // What takes the account Live saves this, too. Nothing else needs it, and a full disk must not cost a Live one its exits.
    host.settings.holdState({ lastEngine: "real" });
  }
  // An open window must not show invented positions as real ones, nor the other way round.
  if (wasPractice !== isPractice) host.pushToWindows("app:dataReset", null);
}

/** The practice engine keeps its records there. */
function hasPractised(dataFolder: string): boolean {
  return existsSync(join(dataFolder, "data", "practice"));
}
