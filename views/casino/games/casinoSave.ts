/*
 * Keeps the user's play chips, the agents' stacks, the tickets and the running counts in page
 * storage, and holds the small operations that change them. Loading goes through
 * `parseCasinoSave`, which takes stored text as unknown data and rebuilds a complete record from
 * whatever is usable. The chip operations change that record in place and don't write it; saving
 * is a separate call.
 */
import { asText } from "#model/values/asText";
import { isRecord } from "#model/values/isRecord";
import { pageStorage } from "#ui/state/pageStorage";
import { type SportsbookTicket, TICKET_STATUSES } from "./sportsbook/tickets";

/** Play chips between visits. The scene holds one record, and everyone changes it in place. */
export interface CasinoSave {
  chips: number;
  /** The agents' stacks, by seat id. */
  agents: Record<string, number>;
  /** Oldest first. */
  tickets: SportsbookTicket[];
  /** Of the table games; tickets and drinks don't count. */
  stats: { rounds: number; won: number; staked: number; returned: number };
  refills: number;
}

export const CASINO_SAVE_KEY = "tavrek.hub.casino.v1";
export const STARTING_CHIPS = 1000;
export const REFILL_BELOW = 50;

const MAX_STORED_TICKETS = 60;
const SEAT_ID_LENGTH_LIMIT = 120;

export function loadCasinoSave(): CasinoSave {
  return parseCasinoSave(pageStorage.read(CASINO_SAVE_KEY));
}

export function persistCasinoSave(save: CasinoSave): void {
  // `slice` makes a copy, so the record in memory keeps all its tickets while the stored text gets
  // the newest 60.
  const tickets = save.tickets.slice(-MAX_STORED_TICKETS);
  pageStorage.write(CASINO_SAVE_KEY, JSON.stringify({ ...save, tickets }));
}

/** A damaged field falls back alone, and a damaged ticket is dropped alone. */
export function parseCasinoSave(text: string | null): CasinoSave {
  // Missing or unreadable text ends up as an empty record, so each field takes its fallback and
  // the result is a fresh save with 1000 chips.
  const stored = recordOrEmpty(parseJson(text));
  const stats = recordOrEmpty(stored.stats);
  const stacks = Object.entries(recordOrEmpty(stored.agents))
    .filter(([seatId]) => seatId.length < SEAT_ID_LENGTH_LIMIT)
    .map(([seatId, chips]) => [seatId, wholeOr(chips, STARTING_CHIPS)] as const);
  const tickets = Array.isArray(stored.tickets) ? stored.tickets : [];
  return {
    chips: wholeOr(stored.chips, STARTING_CHIPS),
    agents: Object.fromEntries(stacks),
    tickets: tickets.flatMap((ticket) => parseTicket(ticket) ?? []).slice(-MAX_STORED_TICKETS),
    stats: {
      rounds: wholeOr(stats.rounds, 0),
      won: wholeOr(stats.won, 0),
      staked: wholeOr(stats.staked, 0),
      returned: wholeOr(stats.returned, 0),
    },
    refills: wholeOr(stored.refills, 0),
  };
}

export function isBroke(chips: number): boolean {
  return chips < REFILL_BELOW;
}

/** False, and nothing is taken, when the stack is short. */
export function spendChips({ save }: { save: CasinoSave }, amount: number): boolean {
  // An exact match is enough: 25 chips cover a bet of 25 and leave 0.
  if (save.chips < amount) return false;
  save.chips -= amount;
  return true;
}

export function creditChips({ save }: { save: CasinoSave }, amount: number): void {
  save.chips += amount;
}

export function recordRound({ stats }: CasinoSave, staked: number, returned: number): void {
  stats.rounds++;
  stats.staked += staked;
  stats.returned += returned;
  // A push returns just the stake, so it counts as a round but not as won.
  if (returned > staked) stats.won++;
}

function parseTicket(stored: unknown): SportsbookTicket | null {
  // The fields named here decide whether the ticket is kept at all. Those left in `rest` get a
  // fallback, apart from `status`, which must be a known one.
  const { id, conditionId, side, priceCents, stake, ...rest } = recordOrEmpty(stored);
  const status = TICKET_STATUSES.find((known) => known === rest.status);
  if (typeof id !== "string" || typeof conditionId !== "string" || !status) return null;
  if ((side !== "yes" && side !== "no") || typeof stake !== "number") return null;
  // At a price of 0 it would pay infinite chips.
  if (typeof priceCents !== "number" || !Number.isFinite(priceCents) || priceCents <= 0) return null;
  return {
    id,
    conditionId,
    title: asText(rest.title),
    side,
    label: asText(rest.label),
    priceCents,
    stake: wholeOr(stake, 0),
    placedAt: wholeOr(rest.placedAt, 0),
    status,
    paid: wholeOr(rest.paid, 0),
  };
}

function parseJson(text: string | null): unknown {
  try {
    // Nothing stored is parsed as the JSON text "null", so it gives the same result as damaged
    // text.
    return JSON.parse(text ?? "null");
  } catch {
    return null;
  }
}

function recordOrEmpty(value: unknown): Record<string, unknown> {
  return isRecord(value) ? value : {};
}

function wholeOr(value: unknown, fallback: number): number {
  // 12.7 becomes 12, while −3 or a string gives the fallback. The check for finite numbers matters
  // even after JSON, where 1e999 parses as Infinity.
  return typeof value === "number" && Number.isFinite(value) && value >= 0 ? Math.floor(value) : fallback;
}
