/*
 * Puts into words what would spend real money without a further click, for the question asked
 * before the application goes Live. armedEngines turns the settings into lines, listArmedLines
 * adds the standing stops, which are counted elsewhere and passed in, and switchToLiveText builds
 * the whole question from both. The account mode is not read here, so the lines can be made while
 * the application is still in Paper.
 */
import { liveAgentsInReach } from "./agentSelections";
import { describeStakes } from "./describeStakes";
import { type ActingConfig, agentAccessOff, remoteTradingArmed } from "./tradingModes";

/**
 * Further agents are only counted: four names give "Default, B, D +1".
 */
const NAMED_AGENTS = 3;

/**
 * Looked up by `unscheduledRun`, with "scheduled" when that is not set. The leading comma is there
 * because the text follows the approval words inside the brackets.
 */
const autopilotTexts = {
  scheduled: ", Autopilot on",
  running: ", Autopilot running",
  unknown: ", Autopilot may be running",
};

export const uncountedStopsText =
  "Standing stops are not counted yet: any that are armed will sell on their own.";

/** A line for everything that spends real money by itself while the application is live. */
export function armedEngines(config: ActingConfig): string[] {
  // An entry is a line or a falsy value, and the order here is the order shown. The entry for
  // whole-account powers does not depend on live agents: it needs only its switch and agent
  // access.
  const lines = [
    config.enableTrading &&
      `Main engine (whales + momentum): auto-trading on, ${describeStakes("main", config)}`,
    config.crypto15mEnabled && `Crypto (up/down markets): trading on, ${describeStakes("crypto", config)}`,
    config.copyEnabled &&
      `Copy trading: on${countWallets(config.copyWallets)}, ${describeStakes("copy", config)}`,
    config.perpsEnabled && `Perps market maker: quoting on, ${describeStakes("perps", config)}`,
    config.scriptsLiveEnabled && "Scripts: live orders on (armed scripts send real orders)",
    describeLiveAgents(config),
    config.mcpAllowLiveSwitches &&
      !agentAccessOff(config) &&
      "AI agents: may start engines and sell what you hold (whole-account powers)",
    remoteTradingArmed(config) && "Remote trading from Discord / Telegram",
  ];
  return lines.filter((line) => typeof line === "string");
}

/** A line for everything that trades by itself in Live. */
export function listArmedLines(armed: readonly string[], armedStops: number | null): readonly string[] {
  // Both 0 and null add no line. A caller that has to tell them apart must show
  // `uncountedStopsText` for null, as switchToLiveText does.
  if (!armedStops) return armed;
  return [...armed, `Standing stop-losses and take-profits: ${armedStops} (they sell on their own)`];
}

/** The question before the application goes Live. `armedStops` is null when they could not be counted. */
export function switchToLiveText(config: ActingConfig, armedStops: number | null = 0): string {
  const lines = listArmedLines(armedEngines(config), armedStops);
  // Taken after the stops are added, so armed stops alone are enough to bring up the warning and
  // its advice to cancel.
  const isArmed = lines.length > 0;
  const bullets = lines.map((line) => `\n  • ${line}`).join("");
  const paragraphs = [
    "Switch to LIVE (real money)?",
    isArmed && `These are armed and will use REAL money as soon as you switch:${bullets}`,
    armedStops === null && uncountedStopsText,
    isArmed
      ? "Cancel and turn any of them off first if that is not what you want."
      : `${armedStops === null ? "Nothing else" : "Nothing"} is armed to trade on its own. Orders you place in Live use real funds.`,
  ];
  // Drops the paragraphs that came out false, so that no blank gap is left between the others.
  return paragraphs.filter(Boolean).join("\n\n");
}

/** Settings edited by hand may hold no list. */
function countWallets(wallets: readonly string[] | null): string {
  const length = wallets?.length ?? 0;
  return length > 0 ? ` (${length} ${length === 1 ? "wallet" : "wallets"})` : "";
}

function describeLiveAgents(config: ActingConfig): string | false {
  const names = liveAgentsInReach(config).map(({ name }) => name);
  if (names.length === 0) return false;
  const rest = names.length > NAMED_AGENTS ? ` +${names.length - NAMED_AGENTS}` : "";
  // Only an explicit false counts as off; a missing setting reads as approval on, as in
  // agentsWithoutApproval.
  const approval = config.mcpLiveApproval === false ? "approval OFF" : "each order waits for your approval";
  const autopilot = config.autopilotEnabled ? autopilotTexts[config.unscheduledRun ?? "scheduled"] : "";
  return `AI agents LIVE: ${names.slice(0, NAMED_AGENTS).join(", ")}${rest} (${approval}${autopilot})`;
}
