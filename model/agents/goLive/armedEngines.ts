import type { AppConfig } from "../../config/appConfig";
import { liveAgentsInReach } from "./agentSelections";
import { remoteTradingArmed } from "./tradingModes";

const NAMED_AGENTS = 3;

/** A line for everything that spends real money by itself while the application is live. */
export function armedEngines(config: AppConfig): string[] {
  const lines = [
    config.enableTrading && "Main engine (whales + momentum): auto-trading on",
    config.crypto15mEnabled && "Crypto (up/down markets): trading on",
    config.copyEnabled && `Copy trading: on${countWallets(config.copyWallets)}`,
    config.perpsEnabled && "Perps market maker: quoting on",
    config.scriptsLiveEnabled && "Scripts: live orders on (armed scripts send real orders)",
    describeLiveAgents(config),
    remoteTradingArmed(config) && "Remote trading from Discord / Telegram",
  ];
  return lines.filter((line) => typeof line === "string");
}

/** Settings edited by hand may hold no list. */
function countWallets(wallets: readonly string[] | null): string {
  const length = wallets?.length ?? 0;
  return length > 0 ? ` (${length} ${length === 1 ? "wallet" : "wallets"})` : "";
}

function describeLiveAgents(config: AppConfig): string | false {
  const names = liveAgentsInReach(config).map(({ name }) => name);
  if (names.length === 0) return false;
  const rest = names.length > NAMED_AGENTS ? ` +${names.length - NAMED_AGENTS}` : "";
  const approval = config.mcpLiveApproval === false ? "approval OFF" : "each order waits for your approval";
  const autopilot = config.autopilotEnabled ? ", Autopilot on" : "";
  return `AI agents LIVE: ${names.slice(0, NAMED_AGENTS).join(", ")}${rest} (${approval}${autopilot})`;
}
