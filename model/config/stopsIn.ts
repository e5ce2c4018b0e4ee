import type { AgentRecord } from "../agents/agentRecord";
import { filterKeys } from "../values/filterKeys";
import type { AppConfig, ConfigKey, ConfigPatch } from "./appConfig";

/** The values with which a setting spends no real money, the strictest last. */
const stopValues: { [Key in ConfigKey]?: readonly AppConfig[Key][] } = {
  accountMode: ["paper"],
  enableTrading: [false],
  crypto15mEnabled: [false],
  copyEnabled: [false],
  perpsEnabled: [false],
  scriptsLiveEnabled: [false],
  remoteEnabled: [false],
  remoteDiscordEnabled: [false],
  remoteTelegramEnabled: [false],
  remoteTradingEnabled: [false],
  mcpEnabled: [false],
  mcpHttpEnabled: [false],
  mcpScriptsEnabled: [false],
  mcpTradeMode: ["paper", "off"],
  mcpLiveApproval: [true],
  mcpAllowLiveSwitches: [false],
  autopilotEnabled: [false],
};

/** Those of the wanted settings that stop something which the current ones let trade. */
export function stopsIn(wanted: AppConfig, current: AppConfig): ConfigPatch {
  const stops = filterKeys(wanted, (key, value) => {
    const values: readonly unknown[] = stopValues[key as ConfigKey] ?? [];
    return values.indexOf(value) > values.indexOf(current[key as ConfigKey]);
  });
  const mcpAgents = current.mcpAgents.map((agent) => stopAgent(agent, wanted.mcpAgents));
  const hasStopped = mcpAgents.some((agent, index) => agent !== current.mcpAgents[index]);
  const copyWallets = current.copyWallets.filter((wallet) => wanted.copyWallets.includes(wallet));
  const hasLetGo = copyWallets.length < current.copyWallets.length;
  return { ...stops, ...(hasStopped && { mcpAgents }), ...(hasLetGo && { copyWallets }) };
}

/** The same agent when nothing of it is to stop. One that is to be deleted is switched off. */
function stopAgent(agent: AgentRecord, wantedAgents: readonly AgentRecord[]): AgentRecord {
  const wanted = wantedAgents.find(({ id }) => id === agent.id);
  const isSwitchedOff = agent.enabled && !wanted?.enabled;
  const isPutOnPaper = agent.mode === "live" && wanted?.mode === "paper";
  if (!isSwitchedOff && !isPutOnPaper) return agent;
  return { ...agent, enabled: agent.enabled && !isSwitchedOff, mode: isPutOnPaper ? "paper" : agent.mode };
}
