/*
 * Checks the sportsbook from raw markets to settled tickets. The first blocks call the pure
 * functions for the board, the texts and the tickets directly, with numbers chosen on the edges of
 * their rules. The desk tests then send keys, clicks and frames to a SportsbookDesk standing on a
 * fake casino, and read the outcome from its message, its selection and the save. Where closing
 * times or double clicks matter, the clock is faked and handed back when the test ends.
 */
import { describe, expect, onTestFinished, test, vi } from "vitest";
import type { MarketListing } from "#model/engine/terminalMarkets";
import { fakeCasino, makeRow, press } from "../testing/fakeCasino";
import { LOADING_BOARD, nextBoard, pickSportsbookRows, type SportsbookRow } from "./board";
import { SportsbookDesk } from "./SportsbookDesk";
import { americanOdds, closingText, ticketCentsText, updatedAgoText } from "./sportsbookTexts";
import {
  type MarketResult,
  makeSportsbookTicket,
  type SportsbookTicket,
  settleSportsbookTicket,
  ticketPayout,
  ticketValueNow,
} from "./tickets";

/**
 * Left as it is, this market passes every filter: the ask gives Yes at 42 and the bid of 40 gives
 * No at 60. A case therefore names just the fields it is about.
 */
const market = (conditionId: string, fields: Partial<MarketListing> = {}) =>
  ({ conditionId, title: conditionId, ask: 42, bid: 40, ...fields }) as MarketListing;

describe("the board", () => {
  // A bid of 64.1 puts No at 35.9, while 99.97 leaves 0.03, which rounds to 0 and so counts as no
  // price. Asking 98 against a bid of 98.5 gives 98 and 1.5, both outside 3 to 97, so the row
  // goes.
  test.each<[Partial<MarketListing>, Partial<SportsbookRow> | null]>([
    [
      { status: "active", outcomes: ["Owls", ""] },
      { yesCents: 42, noCents: 60, yesLabel: "Owls", noLabel: "No" },
    ],
    [
      { ask: null, bid: 64.1, outcomes: ["Owls"] },
      { yesCents: null, noCents: 35.9, yesLabel: "Yes" },
    ],
    [
      { ask: 97, bid: 99.97 },
      { yesCents: 97, noCents: null },
    ],
    [{ ask: 99.5, bid: null }, null],
    [{ ask: 98, bid: 98.5 }, null],
    [{ status: "closed" }, null],
    [{ resolvedOutcome: "no" }, null],
    [{ hoursToClose: -0.1 }, null],
  ])("%j gives %j", (fields, row) => {
    // An expected null means the market is dropped. The array match also compares lengths, so an
    // empty list can't hide a leftover row.
    expect(pickSportsbookRows([market("a", fields)])).toMatchObject(row ? [row] : []);
  });

  test("lists what closes this week first, then by volume; a market once, an event twice", () => {
    // The 168 hours of "week" are exactly seven days and still count as soon. "late" would lead
    // the rest with its volume of 9000, but it is the third row of "cup" and falls out. The second
    // "busy" is ignored although it closes sooner, because the first one with an id is kept. An
    // unknown volume sorts as -1, below the 0 of "idle".
    const rows = pickSportsbookRows([
      market("unknown"),
      market("late", { hoursToClose: 200, volume24hUsd: 9000, eventSlug: "cup" }),
      market("idle", { volume24hUsd: 0 }),
      market("busy", { volume24hUsd: 500 }),
      market("week", { hoursToClose: 168, eventSlug: "cup" }),
      market("today", { hoursToClose: 3, eventSlug: "cup" }),
      market("busy", { hoursToClose: 1 }),
    ]);
    expect(rows.map((row) => row.conditionId)).toEqual(["today", "week", "busy", "idle", "unknown"]);
  });

  test("keeps its rows when a read fails, and otherwise says why it is empty", () => {
    const filled = nextBoard(LOADING_BOARD, { rows: [market("a")], at: 5, note: null });
    expect(nextBoard(filled, null)).toMatchObject({ rows: [{ conditionId: "a" }], at: 5, note: null });
    expect(nextBoard(LOADING_BOARD, null).note).toBe("Polymarket could not be read just now");
    // A board can be empty because nothing was read or because nothing read can be offered: 99.5
    // and 1 both lie outside the offered range. A successful read replaces the old rows in either
    // case.
    for (const rows of [[], [market("decided", { ask: 99.5, bid: 99 })]]) {
      expect(nextBoard(filled, { rows, at: 6, note: null }).note).toBe(
        "No sports markets with a price right now",
      );
    }
  });

  test("writes prices and times", () => {
    expect([60, 50, 40].map(americanOdds)).toEqual(["−150", "−100", "+150"]);
    expect([55, 55.5, null].map(ticketCentsText)).toEqual(["55¢", "55.5¢", "—"]);
    // 0.005 hours is 0.3 minutes, which would round to 0m, so the text holds it at one minute.
    // 47.6 rounds to 48h because the switch to days looks at the unrounded hours.
    expect([0, 0.005, 47.6, 48, null].map(closingText)).toEqual([
      "closed",
      "closes 1m",
      "closes 48h",
      "closes 2d",
      "closes —",
    ]);
    expect([89_000, 90_000].map((now) => updatedAgoText(0, now))).toEqual([
      "updated 89s ago",
      "updated 2m ago",
    ]);
  });
});

describe("a ticket of 25 on Yes at 40¢", () => {
  // The row sells Yes at 40¢ and the stake of 25.7 is cut to 25 whole chips. A win returns 25 *
  // 100 / 40 = 62.5, paid as 62.
  const ticket = makeSportsbookTicket(makeRow("a"), "yes", 25.7, 1000) as SportsbookTicket;

  // A named outcome outranks the status, so the first case wins despite "void". A closed market
  // without an outcome leaves the ticket open, since the result may still come.
  test.each<[Omit<MarketResult, "conditionId">, string, number]>([
    [{ resolvedOutcome: "yes", status: "void" }, "won", 62],
    [{ resolvedOutcome: "no" }, "lost", 0],
    [{ status: "cancelled" }, "void", 25],
    [{ status: "closed", resolvedOutcome: null }, "open", 0],
  ])("with %j is %s and pays %i", (result, status, paid) => {
    expect(settleSportsbookTicket(ticket, { conditionId: "a", ...result })).toMatchObject({ status, paid });
  });

  test("settles only once, and until then is worth its side's price", () => {
    const lost = settleSportsbookTicket(ticket, { conditionId: "a", resolvedOutcome: "no" });
    // Compares identity, not content: a settled ticket must come back as the same object, even
    // when the market now names the other side.
    expect(settleSportsbookTicket(lost, { conditionId: "a", resolvedOutcome: "yes" })).toBe(lost);
    expect(ticketValueNow(ticket, [makeRow("a", { yesCents: 50 })])).toEqual({ now: 50, value: 31 });
    expect(ticketValueNow(ticket, [makeRow("b")])).toBeNull();
  });
});

test("a payout is rounded down, but loses no chip to floating point", () => {
  // 25 chips at 45.5¢ come to 54.9 and are cut to 54. The second pair divides to a hair under 3000
  // and needs the small allowance before rounding down.
  expect([ticketPayout(25, 45.5), ticketPayout(33, 1.1)]).toEqual([54, 3000]);
});

describe("at the desk", () => {
  // The board is filled before the desk is built, so the desk doesn't start on the loading board.
  function stepUp(rows: SportsbookRow[], chips = 1000) {
    const casino = fakeCasino({ chips });
    casino.board.mockReturnValue({ rows, at: 0, note: null });
    return { casino, desk: new SportsbookDesk(casino) };
  }

  test("a ticket takes the chosen row, side and stake, if the chips cover it", () => {
    const { casino, desk } = stepUp([makeRow("a"), makeRow("b")], 20);
    press(desk, "Period Digit2 Enter");
    expect([desk.msg?.text, casino.save.tickets]).toEqual(["Not enough chips", []]);
    // The stake ends at the whole stack of 20, and 20 * 100 / 62 = 32.3 gives the 32 in the
    // message. The refused attempt before it must not have saved anything, which the single
    // persist call confirms.
    press(desk, "Minus Equal Enter");
    expect(desk.msg?.text).toBe("Ticket: Foxes @ 62¢ · returns 32 if it wins");
    expect(casino.save).toMatchObject({ chips: 0, tickets: [{ conditionId: "b", side: "no", stake: 20 }] });
    expect(casino.persist).toHaveBeenCalledOnce();
  });

  test("a market is closed once its time has come since the list was read, or a ticket on it has settled", () => {
    // The clock starts at 0 to agree with the board's reading time. Six minutes are 0.1 hours, so
    // the first market then has exactly 0 hours left, which already counts as closed.
    vi.useFakeTimers({ now: 0 });
    onTestFinished(() => void vi.useRealTimers());
    const { casino, desk } = stepUp([makeRow("a", { hoursToClose: 0.1 }), makeRow("b")]);
    press(desk, "Enter");
    vi.advanceTimersByTime(6 * 60_000);
    press(desk, "Enter");
    expect(desk.msg?.text).toBe("This market has closed");
    // A desk built now starts on the second row, as the first has closed.
    expect(new SportsbookDesk(casino).row?.conditionId).toBe("b");
    press(desk, "Period Enter");
    const [, ticket] = casino.save.tickets as [SportsbookTicket, SportsbookTicket];
    // Settles the second ticket by hand, in place of a market result. The next Enter must then add
    // no third ticket.
    casino.save.tickets[1] = { ...ticket, status: "lost" };
    press(desk, "Enter");
    expect([desk.isClosed, casino.save.tickets.length]).toEqual([true, 2]);
  });

  test("a double click chooses the row that was clicked, not the one that slid under the pointer", () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const { desk } = stepUp([..."abcdefghijkl"].map((id) => makeRow(id)));
    // The time passes before the click. The click 200 ms after the first is ignored although it
    // names another row, and the one 500 ms later counts again.
    const clickAfter = (ms: number, row: number) => {
      vi.advanceTimersByTime(ms);
      desk.click(`row:${row}`);
      return desk.sel;
    };
    expect([clickAfter(0, 6), clickAfter(200, 8), clickAfter(500, 8)]).toEqual([6, 6, 8]);
  });

  test("a new board leaves the same market selected", () => {
    const { casino, desk } = stepUp([makeRow("a"), makeRow("b"), makeRow("c")]);
    press(desk, "Period Period");
    // "c" moves from index 2 to index 1. The selection has to follow the market's id, or the next
    // Enter would buy "d".
    casino.board.mockReturnValue({ rows: [makeRow("b"), makeRow("c"), makeRow("d")], at: 1, note: null });
    desk.update(0.01);
    press(desk, "Enter");
    expect([desk.sel, casino.save.tickets[0]?.conditionId]).toEqual([1, "c"]);
  });

  test("the selection stays on the board, and on a side that has a price", () => {
    const { casino, desk } = stepUp(Array.from({ length: 12 }, (_, index) => makeRow(`m${index}`)));
    press(desk, "PageDown PageDown");
    desk.wheel(1);
    expect(desk.sel).toBe(10);
    casino.board.mockReturnValue({
      rows: [makeRow("a"), makeRow("b", { yesCents: null })],
      at: 1,
      note: null,
    });
    // With two rows left the selection drops to the last one, and the side turns to No because Yes
    // has no price there. Choosing Yes again by key is possible, but buying it is refused and
    // costs nothing.
    desk.update(0.01);
    expect([desk.sel, desk.side]).toEqual([1, "no"]);
    press(desk, "Digit1 Enter");
    expect([desk.msg?.text, casino.save.chips]).toEqual(["Nobody offers that side right now", 1000]);
  });
});
