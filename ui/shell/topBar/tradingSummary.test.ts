/*
 * Checks the headline and the agents' status text against the same patched config, so that the two
 * can't drift apart. Each row lays a patch over the defaults, and rows without `accountMode` run
 * in Paper.
 */
import { expect, it } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import { agentsStatusText, summarizeTrading, tradingHeadline } from "./tradingSummary";

const live: ConfigPatch = { accountMode: "live" };
/**
 * Two switches, so that the count and the plural "2 engines" are covered; the row with
 * `enableTrading` alone covers the singular.
 */
const twoEngines: ConfigPatch = { enableTrading: true, perpsEnabled: true };
/**
 * Live by its own settings only: the first row spreads it without a live account, and the agents
 * must still count as trading on paper.
 */
const liveAgent: ConfigPatch = { mcpEnabled: true, mcpTradeMode: "live", mcpAgents: [defaultAgent("live")] };

// `null as never` gets past the types to stand for settings edited by hand.
it.each<[ConfigPatch, string, string]>([
  [
    { ...twoEngines, ...liveAgent },
    "Paper: engines send nothing",
    "AI agents trade on paper — no real money.",
  ],
  // Only a clear "no" turns approvals off.
  [
    { ...live, ...liveAgent, mcpLiveApproval: null as never },
    "AI agents live",
    "Default — each order waits for your approval. Click",
  ],
  [
    { ...live, ...liveAgent, ...twoEngines, mcpLiveApproval: false, autopilotEnabled: true },
    "2 engines + AI agents live",
    "Default — approvals OFF, they order without asking. Autopilot is on. Click",
  ],
  [
    { ...live, ...liveAgent, enableTrading: true },
    "1 engine + AI agents live",
    "AI agents LIVE on real money",
  ],
  // Copying nobody is as good as off.
  [{ ...live, copyEnabled: true }, "All engines paused", "AI agents: trading off."],
  [
    { ...live, copyEnabled: true, copyWallets: null as never },
    "All engines paused",
    "AI agents: trading off.",
  ],
  [{ ...live, copyEnabled: true, copyWallets: ["0x1"] }, "1 engine live", "AI agents: trading off."],
  [
    { mcpTradeMode: "paper", autopilotEnabled: true },
    "All engines paused",
    "trade on paper (Autopilot on) —",
  ],
  [{ mcpTradeMode: "off", mcpEnabled: true }, "All engines paused", "AI agents: trading off."],
])("%j", (patch, headline, agents) => {
  const config = withDefaultConfig(patch);
  // The headline must match in full, the longer status text only has to contain the fragment.
  expect(tradingHeadline(summarizeTrading(config))).toBe(headline);
  expect(agentsStatusText(config)).toContain(agents);
});
