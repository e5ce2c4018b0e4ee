import type { AgentCategory } from "#model/agents/agentRecord";
import type { DiscoverCategory } from "#model/engine/terminalMarkets";
import type { RandomSource } from "../world/randomSource";
import type { PracticeCoin } from "./coinPrices";

/** A kind of event that is held again and again: when one closes, the next one opens. */
export interface QuestionPattern {
  /** Part of every condition id: never change or reuse it. */
  id: number;
  category: AgentCategory;
  topic: DiscoverCategory;
  /** How many events of this kind run side by side, at most 64. */
  count: number;
  lifetimeMin: number;
  /** 1: the outcome shows evenly over the event's life. 8: only towards its end. */
  lateness: number;
  /** All events of this kind close together, on the full multiples of their lifetime. */
  onTheClock?: true;
  draw(event: EventSetting): EventDraft;
}

export interface EventSetting {
  random: RandomSource;
  /** 0 up to the pattern's count. */
  slot: number;
  opensAt: number;
  closesAt: number;
  coinPriceUsd(coin: PracticeCoin, at: number): number;
}

export interface EventDraft {
  title: string;
  /** Begins the tickers; capitals, digits and hyphens. */
  code: string;
  /** Exactly one leg wins; the chances then add up to 1. */
  oneWinner?: true;
  legs: LegDraft[];
}

/** An event with a single question. */
export function draftSingle(title: string, code: string, leg: Omit<LegDraft, "title" | "code">): EventDraft {
  return { title, code, legs: [{ ...leg, title, code: "" }] };
}

export interface LegDraft {
  title: string;
  /** Ends the ticker when the event has several legs. */
  code: string;
  outcomes?: [yes: string, no: string];
  /** Of YES when the market opens, 0 to 1. */
  chance: number;
  volume24hUsd: number;
  /** Decided by the coin's price at the close instead of by chance. */
  coin?: { coin: PracticeCoin; levelUsd: number };
}
