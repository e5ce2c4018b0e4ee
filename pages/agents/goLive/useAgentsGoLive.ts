/*
 * Holds the choices made in the go-live panel and works out everything the panel shows from them.
 * On every render the configuration, credentials, wallet check, paper accounts and choices feed a
 * record verdict, then a checklist and a patch. Only the choices are state here, so the derived
 * values cannot drift from them. Nothing is saved: the patch is handed back for the caller to
 * apply.
 */
import { useState } from "react";
import { agentCapsOf } from "#model/agents/goLive/agentCaps";
import { enabledAgents, initialLiveAgentIds } from "#model/agents/goLive/agentSelections";
import { agentsGoLiveChecklist } from "#model/agents/goLive/agentsGoLiveChecklist";
import { agentsGoLivePatch, type GoLiveChoices } from "#model/agents/goLive/agentsGoLivePatch";
import { switchToLiveText } from "#model/agents/goLive/armedEngines";
import { agentsRecordVerdict } from "#model/agents/goLive/recordVerdict";
import type { ActingConfig } from "#model/agents/goLive/tradingModes";
import type { AgentScoreboard } from "#model/engine/ai";
import { useArmedStopCount } from "#ui/shell/accountMode/useArmedInstructions";
import { useSavedCredentials } from "#ui/shell/accountMode/useSavedCredentials";
import { useWalletCheck } from "#ui/shell/accountMode/useWalletCheck";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { readPaperAccounts } from "../useAgentsData";

/**
 * Derived from the hook itself, so a value added to its result reaches the panels' prop types
 * without a second declaration.
 */
export type AgentsGoLive = ReturnType<typeof useAgentsGoLive>;

type PanelChoices = GoLiveChoices & { recordAck: boolean };

/** The user's choices, which start from the configuration at opening, and all that follows from them. */
export function useAgentsGoLive(config: ActingConfig, scoreboard: AgentScoreboard | null) {
  const creds = useSavedCredentials();
  const region = useApp(({ account }) => account?.tradingRegion);
  const walletTest = useWalletCheck();
  const armedStops = useArmedStopCount();
  // The initializer runs once, on mount. A later change of the configuration does not overwrite
  // what the user picked, though the agents, checklist and patch below do follow it. Approval
  // starts on, whatever the configuration says.
  const [choices, setChoices] = useState<PanelChoices>(() => ({
    caps: agentCapsOf(config),
    approval: true,
    approvalOffAck: false,
    recordAck: false,
    liveAgentIds: initialLiveAgentIds(config),
  }));
  // Merges into the latest choices, so two calls in a row both count. The merge is shallow: a
  // change to one cap must bring the whole caps object.
  const choose = (change: Partial<PanelChoices>) => setChoices((chosen) => ({ ...chosen, ...change }));

  const agents = enabledAgents(config);
  const agentIds = agents.map(({ id }) => id);
  // The ids are part of the key because the reader depends on them: another set of enabled agents
  // is another set of accounts.
  const papers = useEngineData(["agentPapers", ...agentIds], () => readPaperAccounts(agentIds)).current;
  const record = agentsRecordVerdict(scoreboard, papers);

  const verify = walletTest.check;
  const checklist = agentsGoLiveChecklist({ ...choices, config, creds, verify, record, region });
  const patch = agentsGoLivePatch(config, choices);
  // The patch is spread last, so the text describes the configuration as it will be after
  // applying. It is null unless the patch switches the account mode.
  const switchText = patch?.accountMode ? switchToLiveText({ ...config, ...patch }, armedStops) : null;
  return { ...checklist, agents, papers, record, walletTest, choices, choose, patch, switchText };
}
