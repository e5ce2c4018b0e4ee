/*
 * Sets out who works on the floor and which colour goes with each role. FloorCrew makes one worker
 * of each entry, in this order, and later finds the blackjack dealers by their home nodes, so no
 * two entries share a home.
 */
import type { CrewRole } from "../../kit/crew/crewStyles";

export interface RosterEntry {
  role: CrewRole;
  /** Also the key of the member's persona. */
  name: string;
  /** Nodes of the floor graph. */
  home: string;
  /**
   * May name somebody else's home: Quinn strolls to backtest.tape, where Nova works, and FloorCrew
   * then looks for a free place beside her.
   */
  wander: readonly string[];
}

/**
 * If forge.anvil or forge.idle is renamed here alone, dealerDeals finds nobody for that table and
 * does nothing.
 */
export const CREW_ROSTER: readonly RosterEntry[] = [
  { role: "researcher", name: "Ada", home: "research.scanA", wander: ["research.wall", "research.printer"] },
  { role: "researcher", name: "Rui", home: "research.scanB", wander: ["research.wall"] },
  { role: "smith", name: "Bo", home: "forge.anvil", wander: ["forge.furnace", "forge.outbox"] },
  { role: "smith", name: "Kit", home: "forge.idle", wander: ["forge.furnace", "forge.inbox"] },
  { role: "quant", name: "Quinn", home: "backtest.tableB", wander: ["backtest.tape"] },
  { role: "quant", name: "Nova", home: "backtest.tape", wander: ["backtest.bin"] },
  { role: "trader", name: "Tess", home: "desk.termA", wander: ["desk.tube"] },
  { role: "trader", name: "Max", home: "desk.termB", wander: ["desk.rack"] },
  { role: "keeper", name: "Goldie", home: "vault.idle", wander: ["vault.pileB"] },
  { role: "keeper", name: "Penny", home: "vault.win", wander: ["vault.pile"] },
  { role: "risk", name: "Rex", home: "vault.risk", wander: ["vault.idle"] },
  { role: "engineer", name: "Gus", home: "optimizer.panel", wander: ["optimizer.reactor"] },
  { role: "engineer", name: "Ivy", home: "optimizer.turbine", wander: ["optimizer.reactor"] },
];

/** Of the name tag and the talk prompt. */
export const ROLE_COLOURS: Readonly<Record<CrewRole, string>> = {
  researcher: "#C084FC",
  smith: "#F59E0B",
  quant: "#2DD4BF",
  trader: "#F472B6",
  keeper: "#4ADE80",
  risk: "#EF4444",
  engineer: "#38BDF8",
  agent: "#94A3B8",
};
