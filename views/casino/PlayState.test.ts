// @vitest-environment happy-dom
import { beforeEach, expect, it } from "vitest";
import { loadCasinoSave } from "./games/casinoSave";
import { BOARD_LOADING_NOTE } from "./games/sportsbook/board";
import type { SportsbookTicket } from "./games/sportsbook/tickets";
import { PlayState } from "./PlayState";

// Each PlayState loads its save as it is built, so chips or tickets left by one test would leak
// into the next.
beforeEach(() => localStorage.clear());

/**
 * One id serves as ticket id, market and label, which lets the feed be checked by name. A stake of
 * 250 at 20 cents pays 250 × 100 / 20 = 1,250.
 */
function ticket(conditionId: string, fields?: Partial<SportsbookTicket>): SportsbookTicket {
  const bet = { side: "yes", priceCents: 20, stake: 250, placedAt: 1, status: "open", paid: 0 } as const;
  return { id: conditionId, conditionId, title: "", label: conditionId, ...bet, ...fields };
}

it("asks for the first ten markets that have an open ticket, each once", () => {
  const play = new PlayState(() => {});
  // The lost "x" is skipped and the second "a" is merged; that leaves twelve markets, a to l, of
  // which the first ten are a to j.
  play.save.tickets.push(ticket("x", { status: "lost" }), ...[..."aabcdefghijkl"].map((id) => ticket(id)));
  expect(play.marketsWanted().join("")).toBe("abcdefghij");
});

it("pays, reports and stores a settled ticket once, and leaves an unread market's open", () => {
  const feed: string[] = [];
  const play = new PlayState((text, tone) => feed.push(`${tone} ${text}`));
  play.save.tickets.push(...["Lakers", "Rovers", "Albion", "Unread"].map((id) => ticket(id)));
  const markets = [
    { conditionId: "Lakers", resolvedOutcome: "yes", status: "closed" },
    { conditionId: "Rovers", resolvedOutcome: "no", status: "closed" },
    { conditionId: "Albion", resolvedOutcome: null, status: "void" },
  ] as const;
  play.marketsRead(markets);
  // The same results again must change nothing: the tickets are settled by now, so no second
  // payment or feed line may follow.
  play.marketsRead(markets);
  expect(feed).toEqual([
    "win 🎫 ticket won: Lakers · +1,250 chips",
    "neutral 🎫 ticket lost: Rovers",
    "neutral 🎫 ticket void: Albion · stake back",
  ]);
  const { chips, tickets } = loadCasinoSave();
  // The starting 1,000, the winner's 1,250 and the void ticket's 250. The tickets were pushed
  // straight into the save, so no stakes were taken off first.
  expect(chips).toBe(1000 + 1250 + 250);
  expect(tickets.map(({ status }) => status)).toEqual(["won", "lost", "void", "open"]);
});

it("tells a board that hasn't been read yet from one that couldn't be", () => {
  const play = new PlayState(() => {});
  // A missing sportsbook means no read yet, while null means the read failed.
  play.ingest({ isPractice: false });
  expect(play.board.note).toBe(BOARD_LOADING_NOTE);
  play.ingest({ sportsbook: null, isPractice: false });
  expect(play.board.note).toBe("Polymarket could not be read just now");
});

it("keeps its board until a new read arrives, and marks the practice engine's", () => {
  const play = new PlayState(() => {});
  const snapshot = { sportsbook: { rows: [], at: 5, note: null }, isPractice: false };
  play.ingest(snapshot);
  const { board } = play;
  play.ingest(snapshot);
  expect(play.board).toBe(board);
  // The spread keeps the same sportsbook object, so the practice flag alone has to bring about the
  // new board.
  play.ingest({ ...snapshot, isPractice: true });
  expect(play.board.isPractice).toBe(true);
});
