import { agentsPaperPatch } from "#model/agents/goLive/tradingModes";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useApp } from "../store/useApp";
import { useChangeAnnouncement } from "../store/useChangeAnnouncement";

/** Puts every agent back on paper and says so, with what else has ended by it. */
export function useAgentsToPaper() {
  const hadPowers = useApp(({ config }) => config?.mcpAllowLiveSwitches);
  const announce = useChangeAnnouncement();
  return async (text = "AI agents are back on paper: no more real-money orders from them.") => {
    await changeConfig(agentsPaperPatch);
    announce(hadPowers ? `${text} Their whole-account powers are off, too.` : text);
  };
}
