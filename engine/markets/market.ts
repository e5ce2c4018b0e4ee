import type { AgentCategory } from "#model/agents/agentRecord";
import type { DiscoverCategory } from "#model/engine/terminalMarkets";

/** A market of the practice world. Its whole life is settled by its seed: only the moment asked about varies. */
export interface Market {
  /** "0x" and 64 hexadecimal digits. */
  conditionId: string;
  /** Short and readable, such as "HERO-RAMS-K4F". */
  ticker: string;
  title: string;
  /** The category that engines, agents and signals use. */
  category: AgentCategory;
  /** The category that the market list filters by. */
  topic: DiscoverCategory;
  /** The label of the YES side first. */
  outcomes: [yes: string, no: string];
  eventSlug: string;
  eventTitle: string;
  /** Exactly one market of the event can win. */
  negRisk: boolean;
  /** Milliseconds since the epoch. */
  opensAt: number;
  /** Trading ends, and the outcome is known. */
  closesAt: number;
  volume24hUsd: number;
  /** Seeds everything that is drawn for this market. */
  seed: number;
  /** Of YES, 0 to 1; exactly 0 or 1 from the close on. */
  chanceAt(at: number): number;
}
