/*
 * Checks the casino's canvas painters by the texts they write and the rectangles they return,
 * without a real canvas. A fake context records each written text in order, and its text width is
 * the number of characters, so expected wraps and cuts can be counted by hand. Colors, fonts and
 * positions of texts are not compared. The short formatters and the icons' letter grids are tested
 * directly.
 */
import { describe, expect, it } from "vitest";
import type { SportsbookRow } from "../games/sportsbook/board";
import type { SportsbookTicket } from "../games/sportsbook/tickets";
import { agentPersona } from "../talk/DialoguePersona";
import { TalkSession } from "../talk/TalkSession";
import { drawMarketBoard, drawYourBets } from "./boardPainters";
import { agoText, compactCount, signedChips, signedCompact } from "./chipTexts";
import { drawDialogue } from "./drawDialogue";
import { HOTBAR_ICONS } from "./hotbarIcons";
import { ellipsizeText, wrapDialogue } from "./hudText";

/** Every character is one pixel wide. */
const measureText = (text: string) => ({ width: text.length });

function written<Result>(paint: (context: CanvasRenderingContext2D) => Result): [texts: string[], Result] {
  const texts: string[] = [];
  // Repeats in a row count once, so a painter may write a text several times over, say for an
  // outline. Two neighbouring texts that are really equal also become one entry.
  const fillText = (text: string) => texts.at(-1) === text || texts.push(text);
  const context = new Proxy<Record<string | symbol, unknown>>(
    { measureText, fillText },
    { get: (members, name) => members[name] ?? (() => ({ addColorStop() {} })) },
  );
  return [texts, paint(context as unknown as CanvasRenderingContext2D)];
}

const ROW: SportsbookRow = {
  conditionId: "final",
  title: "Lions vs. Bears",
  event: null,
  yesLabel: "Lions",
  noLabel: "Bears",
  yesCents: 60,
  noCents: null,
  volume24hUsd: 1_250_000,
  hoursToClose: 5,
};

describe("texts", () => {
  // The minus here is the sign "−", not a hyphen. 59,600 ms rounds to 60 seconds first, which is
  // no longer under a minute and so reads "1m ago".
  it.each([
    [signedChips(0), "+0"],
    [signedChips(-1500), "−1,500"],
    [compactCount(9999), "10.0K"],
    [compactCount(10_000), "10K"],
    [signedCompact(-2_500_000), "−2.5M"],
    [agoText(59_600), "1m ago"],
    [ellipsizeText({ measureText }, "Champions", 9), "Champions"],
    [ellipsizeText({ measureText }, "Champions", 7), "Champi…"],
    [ellipsizeText({ measureText }, "Champions", 0), "Cham…"],
    [wrapDialogue({ measureText }, "a bb unbreakable c d\n\ne", 4).join("|"), "a bb|unbreakable|c d||e"],
  ])("%s", (text, expected) => expect(text).toBe(expected));
});

it("has icons of 16 by 16 pixels, each letter in its palette", () => {
  for (const { palette, rows } of Object.values(HOTBAR_ICONS)) {
    // Inside the brackets the dot stands for itself, so a row may hold the transparent dot and its
    // own icon's letters, nothing else.
    const row = expect.stringMatching(new RegExp(`^[.${Object.keys(palette).join("")}]{16}$`));
    expect(rows).toEqual(Array(16).fill(row));
  }
});

it("types a line across its breaks, then offers a rectangle for each option", () => {
  const talk = new TalkSession({ ...agentPersona("Scout"), greet: ["One\nTwo\nThree"] });
  const paint = () =>
    written((context) => drawDialogue(context, { W: 1280, H: 720, u: 1, t: 0, color: "red" }, talk));
  // Six whole characters: "One", the break and "Tw".
  talk.shown = 6.9;
  expect(paint()).toEqual([["SCOUT", "One of your AI agents", "One", "Tw", "E SKIP"], []]);
  talk.advance();
  talk.advance();
  const [texts, [first, second, third]] = paint();
  // Leaves out the badge, the title, the first two lines and the footer.
  expect(texts.slice(4, -1)).toEqual(["Three", "1.", "Hello?", "2.", "Goodbye."]);
  // The second rectangle lies one option pitch, 30 pixels, below the first; the undefined third
  // proves that there are just two.
  expect([second, third]).toEqual([{ ...first, y: (first?.y ?? 0) + 30 }, undefined]);
});

describe("the market board", () => {
  const paint = (rows: SportsbookRow[], from: number, note: string | null = null) =>
    written((context) =>
      drawMarketBoard(context, 800, 500, { title: "", at: null, rows, from, count: 2, note, click: true }),
    );

  it("shows a page of rows, which answer to their place on the whole board", () => {
    const [texts, hits] = paint([ROW, ROW, ROW, ROW, ROW], 2);
    expect(hits.map(({ id }) => id)).toEqual(["row:2", "row:3"]);
    expect(texts.slice(1, 7)).toEqual([
      "Lions vs. Bears",
      "vol 24h $1.3M · closes 5h",
      "Lions",
      "60¢ −150",
      "Bears",
      "—",
    ]);
  });

  // Starting at row 1, a single row leaves the page empty, and that message wins over the note.
  // With no rows at all the note is shown, or the loading text when it is null.
  it.each([
    [[ROW], "unread", "no more markets"],
    [[], "unread", "unread"],
    [[], null, "Loading Polymarket’s sports markets…"],
  ])("says why it is empty", (rows, note, message) => {
    expect(paint(rows, 1, note)).toEqual([["", message], []]);
  });
});

it("lists open tickets before settled ones, the newest first, with what they are worth", () => {
  const ticket = (label: string, status: SportsbookTicket["status"], stake: number, conditionId = "other") =>
    ({
      id: label,
      label,
      status,
      stake,
      conditionId,
      title: "·",
      side: "yes",
      priceCents: 40,
      placedAt: 0,
      paid: 0,
    }) as const;
  // All share one `placedAt`, so their place in the list tells their age, the last being the
  // newest. B alone matches `ROW` and gets a current price.
  const tickets = [
    ticket("A", "won", 5),
    ticket("B", "open", 25, "final"),
    ticket("C", "open", 100),
    ticket("D", "lost", 10),
  ];
  // A limit of 3 drops A, the older of the settled tickets. B pays 25 / 0.4 = 62.5, shown as 62,
  // and is worth 62.5 × 0.6 = 37.5 now, shown as 37.
  const [texts] = written((context) => drawYourBets(context, 800, 500, tickets, [ROW], 3));
  expect(texts).toEqual([
    ...["YOUR BETS", "2 open · 125 chips riding"],
    ...["C @ 40¢", "·", "100 → 250", "waiting on the result"],
    ...["B @ 40¢", "·", "25 → 62", "now 60¢ ▲ · worth ~37"],
    ...["D @ 40¢", "·", "LOST", "lost 10"],
  ]);
});
