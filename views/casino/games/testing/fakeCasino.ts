import { vi } from "vitest";
import { seededRandom } from "../../../kit/random";
import type { PlayingCard } from "../blackjack/cards";
import { Shoe } from "../blackjack/Shoe";
import { type CasinoSave, parseCasinoSave } from "../casinoSave";
import type { CasinoContext, TableGameSession } from "../session";
import { LOADING_BOARD, type SportsbookRow } from "../sportsbook/board";

/** "A 9 T K": T is the ten. */
export function cardsOf(ranks: string): PlayingCard[] {
  // The position in the string plus one is the rank, so A is 1, T is 10 and K is 13. A character
  // not listed there becomes rank 0.
  return [...ranks.replaceAll(" ", "")].map((rank) => ({
    rank: "A23456789TJQK".indexOf(rank) + 1,
    suit: "S",
  }));
}

/** Deals these cards first. A round opens with player, dealer, player, dealer. */
export function stackedShoe(ranks: string): Shoe {
  const shoe = new Shoe(seededRandom(1));
  // Reversed because the shoe deals from the end of its array: the first rank written must be
  // pushed last.
  shoe.cards.push(...cardsOf(ranks).reverse());
  return shoe;
}

/** `draws` are what the random source gives, in order. */
export function fakeCasino({ chips = 1000, cards = "", draws = [] as number[] } = {}) {
  const shoe = stackedShoe(cards);
  return {
    save: { ...defaultCasinoSave(), chips },
    // Each call uses up one draw, and 0.5 follows once they run out.
    rng: () => draws.shift() ?? 0.5,
    shoe: () => shoe,
    persist: vi.fn(),
    bjCards: vi.fn<CasinoContext["bjCards"]>(),
    dealerDeals: vi.fn(),
    spinWheel: vi.fn(),
    wheelBusy: vi.fn(() => false),
    wheelJoin: vi.fn(),
    spinSlot: vi.fn(),
    slotWin: vi.fn(),
    board: vi.fn(() => LOADING_BOARD),
    brag: vi.fn(),
  } satisfies CasinoContext;
}

export function makeRow(conditionId: string, fields: Partial<SportsbookRow> = {}): SportsbookRow {
  return {
    conditionId,
    title: `Game ${conditionId}`,
    event: null,
    yesLabel: "Owls",
    noLabel: "Foxes",
    yesCents: 40,
    noCents: 62,
    volume24hUsd: null,
    hoursToClose: null,
    ...fields,
  };
}

/** Key codes, with blanks between them. */
export function press(session: TableGameSession, codes: string): void {
  for (const code of codes.split(" ")) session.key(code);
}

export function wait(session: TableGameSession, seconds: number): void {
  // Steps of 0.01 seconds, so 1.5 seconds make 150 updates.
  for (let frame = 0; frame < Math.round(seconds * 100); frame++) session.update(0.01);
}

export function defaultCasinoSave(): CasinoSave {
  return parseCasinoSave(null);
}
