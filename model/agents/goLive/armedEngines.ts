import type { AppConfig } from "../../config/appConfig";
import { hasExits, sellsOut } from "../../config/engineExits";
import { dropFloatError } from "../../values/dropFloatError";
import { formatUsdAbs } from "../../values/formatUsdAbs";
import { liveAgentsInReach } from "./agentSelections";
import { type ActingConfig, agentAccessOff, remoteTradingArmed } from "./tradingModes";

const NAMED_AGENTS = 3;

const autopilotTexts = {
  scheduled: ", Autopilot on",
  running: ", Autopilot running",
  unknown: ", Autopilot may be running",
};

export const uncountedStopsText =
  "Standing stops are not counted yet: any that are armed will sell on their own.";

/** A line for everything that spends real money by itself while the application is live. */
export function armedEngines(config: ActingConfig): string[] {
  const lines = [
    config.enableTrading &&
      `Main engine (whales + momentum): auto-trading on, up to ${formatUsdAbs(config.hardMaxPositionUsd)} a trade${sellsOut(config) ? ", sells every position at its daily loss limit" : ""}`,
    config.crypto15mEnabled && `Crypto (up/down markets): trading on, ${describeBets(config)}`,
    config.copyEnabled && `Copy trading: on${countWallets(config.copyWallets)}, ${describeCopies(config)}`,
    config.perpsEnabled &&
      `Perps market maker: quoting on, ${formatUsdAbs(config.perpsSizeUsd)} a quote${describeStop(config.perpsDailyLossLimit)}`,
    config.scriptsLiveEnabled && "Scripts: live orders on (armed scripts send real orders)",
    describeLiveAgents(config),
    config.mcpAllowLiveSwitches &&
      !agentAccessOff(config) &&
      "AI agents: may start engines and sell what you hold (whole-account powers)",
    remoteTradingArmed(config) && "Remote trading from Discord / Telegram",
  ];
  return lines.filter((line) => typeof line === "string");
}

/** A line for each engine that is off, but sells by its exits what it still holds. */
export function listExits(config: AppConfig, hasCryptoBets: boolean): string[] {
  const engines = [
    !config.enableTrading && hasExits("main", config) && "Main engine",
    !config.crypto15mEnabled && hasCryptoBets && hasExits("crypto", config) && "Crypto",
  ];
  return engines.filter(Boolean).map((engine) => `${engine}: off, but its exits sell what it still holds`);
}

/** A line for everything that trades by itself in Live. */
export function listArmedLines(
  armed: readonly string[],
  armedStops: number | null,
  exits: readonly string[],
): readonly string[] {
  const stops = `Standing stop-losses and take-profits: ${armedStops} (they sell on their own)`;
  return [...armed, ...(armedStops ? [stops] : []), ...exits];
}

/** The question before the application goes Live. `armedStops` is null when they could not be counted. */
export function switchToLiveText(
  config: ActingConfig,
  armedStops: number | null = 0,
  exits: readonly string[] = [],
): string {
  const lines = listArmedLines(armedEngines(config), armedStops, exits);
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
  return paragraphs.filter(Boolean).join("\n\n");
}

/** They may have been changed in Paper, where nothing asks. */
function describeBets(config: AppConfig): string {
  const size =
    config.crypto15mSizingMode === "balance_pct"
      ? formatShare(config.crypto15mBalancePct)
      : `${config.crypto15mOrderSize} contracts`;
  const streak = config.crypto15mStreakSizing ? `, up to ${config.crypto15mStreakMaxMult} times as much` : "";
  const isPaired = config.crypto15mDirectionMode === "model" && config.crypto15mPairedMode;
  const pair = isPaired ? ", on both sides" : "";
  return `${size} a bet${streak}${pair}${describeStop(config.crypto15mDailyLossLimit)}`;
}

function describeCopies(config: AppConfig): string {
  const isShare = config.copySizingMode === "balance_pct";
  const size = isShare ? formatShare(config.copyBalancePct) : formatUsdAbs(config.copyFixedUsd);
  return `${size} a copy${describeStop(config.copyDailyLossLimit)}`;
}

function formatShare(fraction: number): string {
  return `${dropFloatError(fraction * 100)}% of your balance`;
}

function describeStop(dailyLossLimit: number): string {
  return dailyLossLimit === 0 ? ", no daily loss stop" : "";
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
  const approval = config.mcpLiveApproval === false ? "approval OFF" : "each order waits for your approval";
  const autopilot = config.autopilotEnabled ? autopilotTexts[config.unscheduledRun ?? "scheduled"] : "";
  return `AI agents LIVE: ${names.slice(0, NAMED_AGENTS).join(", ")}${rest} (${approval}${autopilot})`;
}
