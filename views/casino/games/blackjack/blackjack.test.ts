/*
 * Checks blackjack in three layers: the rules on their own, the strategy chart with its automatic
 * play, and the game with keys, clicks and time passing. Most rounds use a shoe with a written
 * order of cards: the user's first, the upcard, the user's second, the hole card, then whatever is
 * drawn. Seeded shoes serve where many rounds or a full shoe are needed. Tests of the game have to
 * let time pass after a key, since moves are refused until the cards are out.
 */
import { describe, expect, test } from "vitest";
import { seededRandom } from "../../../kit/random";
import { cardsOf, fakeCasino, press, stackedShoe, wait } from "../testing/fakeCasino";
import { BlackjackGame } from "./BlackjackGame";
import { autoPlayHand, basicStrategy } from "./basicStrategy";
import type { PlayingCard } from "./cards";
import { BLACKJACK_ACTIONS, type BlackjackAction, dealRound } from "./round";
import { Shoe } from "./Shoe";

// The last row, traced: 8 8 against T 6 is split, and the first hand gets T, hits another T and
// busts at 28. The second gets 3, doubles and draws 9 for 20. The dealer's 16 takes T and busts.
// Staked is 25 + 25 + 25 = 75, and the doubled hand returns 50 + 50 = 100.
describe("a round with a bet of 25", () => {
  // biome-ignore format: a table
  test.each<[string, string, BlackjackAction[], string, number, number, number]>([
    // what, the shoe, actions, results, staked, returned, the dealer's cards
    ["a natural pays 3 to 2, rounded down", "A A K 5", [], "blackjack", 25, 62, 2],
    ["two naturals push", "A K K A", [], "push", 25, 25, 2],
    ["the dealer's natural ends it at the deal", "5 K 6 A T", ["double"], "lose", 25, 0, 2],
    ["the dealer stands on soft 17", "T A 8 6 4", ["stand"], "win", 25, 50, 2],
    ["the dealer draws to 16", "T T 8 6 2", ["stand"], "push", 25, 25, 3],
    ["the dealer doesn't draw against a bust", "T 2 6 3 K", ["hit"], "bust", 25, 0, 2],
    ["21 stands by itself", "T T 6 9 5", ["hit"], "win", 25, 50, 2],
    ["a double takes one card", "5 T 4 7 2", ["double", "hit"], "lose", 50, 0, 2],
    ["three cards can't double", "2 T 3 7 6 9", ["hit", "double", "hit", "stand"], "win", 25, 50, 2],
    ["split aces take one card, and 21 is no natural", "A T A 9 K 2", ["split"], "win lose", 50, 50, 2],
    ["a ten and a king split, but only once", "T 9 K 9 T 8", ["split", "split", "stand", "stand"], "win push", 50, 75, 2],
    ["the second hand plays on after a bust, and may double", "8 T 8 6 T T 3 9 T", ["split", "hit", "double"], "bust win", 75, 100, 3],
  ])("%s", (_, cards, actions, results, staked, returned, dealerCards) => {
    const shoe = stackedShoe(cards);
    const round = dealRound(shoe, 25);
    // Some rows go on after the round is over, or try what isn't allowed; such actions must change
    // nothing.
    for (const action of actions) BLACKJACK_ACTIONS[action](round, shoe);
    expect(round).toMatchObject({ phase: "done", staked, returned, dealer: { length: dealerCards } });
    expect(round.hands.map(({ result }) => result).join(" ")).toBe(results);
  });
});

test("the shoe holds six of each card, and is shuffled before a deal once a quarter is left", () => {
  const shoe = new Shoe(seededRandom(3));
  expect(shoe.cards.filter(({ rank, suit }) => rank === 1 && suit === "H")).toHaveLength(6);
  // One card above the cut of 78, so the first deal goes without a shuffle and leaves 75. The
  // second shuffles all 312 and takes four, which leaves 308.
  shoe.cards.length = 79;
  dealRound(shoe, 5);
  expect(shoe.remaining).toBe(75);
  dealRound(shoe, 5);
  expect(shoe.remaining).toBe(308);
});

describe("basic strategy", () => {
  // The third column is the advice when doubling and splitting are allowed, the fourth when
  // neither is. A 8 against 6 falls back to stand, but 6 5 against an ace falls back to hit.
  test.each([
    ["T 6", "T", "hit", "hit"],
    ["T 2", "4", "stand", "stand"],
    ["A 7", "9", "hit", "hit"],
    ["A 7", "7", "stand", "stand"],
    ["A 8", "6", "double", "stand"],
    ["6 5", "A", "double", "hit"],
    ["5 5", "9", "double", "hit"],
    ["9 9", "7", "stand", "stand"],
    ["8 8", "A", "split", "hit"],
    ["A A", "T", "split", "hit"],
    ["T K", "6", "stand", "stand"],
  ])("%s against %s: %s, or %s without more chips", (hand, upcard, best, fallback) => {
    const advise = (isAllowed: boolean) =>
      basicStrategy(cardsOf(hand), cardsOf(upcard)[0] as PlayingCard, {
        canDouble: isAllowed,
        canSplit: isAllowed,
      });
    expect([advise(true), advise(false)]).toEqual([best, fallback]);
  });

  test("loses about half a percent in the long run, and stakes no more than can be afforded", () => {
    const shoe = new Shoe(seededRandom(7));
    const play = (count: number, canAfford: boolean) =>
      Array.from({ length: count }, () => autoPlayHand(shoe, 100, () => canAfford));
    const rounds = play(50_000, true);
    const meanNet = rounds.reduce((sum, { staked, returned }) => sum + returned - staked, 0) / rounds.length;
    // With a bet of 100, a net in chips is also a percentage. The mean may lie between −1.3 and
    // 0.3, and the seed makes it the same on each run.
    expect(Math.abs(meanNet + 0.5)).toBeLessThan(0.8);
    expect(play(500, false).every(({ staked, phase }) => staked === 100 && phase === "done")).toBe(true);
  });

  test("doesn't double with the chips that a split has already taken", () => {
    // The split brings the stake to 10, with 5 beyond the first bet. Both hands then hold 8 3,
    // where the chart says double, but that would make 10 extra, so they hit to 21 instead.
    const round = autoPlayHand(stackedShoe("8 6 8 T 3 T 3 T 2"), 5, (extra) => extra <= 5);
    expect([round.hands.length, round.staked]).toEqual([2, 10]);
  });
});

describe("at the table", () => {
  function sitDown(cards: string, chips = 1000) {
    const casino = fakeCasino({ cards, chips });
    return { casino, game: new BlackjackGame(casino, 1) };
  }

  test("cards come one by one, and nothing is told or paid before the last", () => {
    const { casino, game } = sitDown("T 6 9 T K");
    const felts = new Set<string>();
    // Notes each state of the felt as ranks, with "?" for a card that lies face down. The set
    // drops repeats and keeps the order of first appearance.
    casino.bjCards.mockImplementation((_, dealer, [hand = []]) => {
      felts.add([hand, dealer].map((cards) => cards.map((card) => card?.rank ?? "?")).join(" v "));
    });
    press(game, "Space");
    wait(game, 0.9);
    // The fourth card isn't out after 0.9 seconds, so both keys must be ignored; otherwise the
    // hand would have been played by the time the phase is checked.
    press(game, "Space KeyH");
    expect(game.view()).toMatchObject({ phase: "deal", tip: null });
    wait(game, 5);
    expect(game.view()).toMatchObject({ phase: "play", tip: "stand", dealer: { total: 6 } });

    press(game, "Space");
    // The rules are already through, but the reveal needs about a second: 0.05 before the hole
    // card, 0.45 after it and 0.5 after the king. At 0.9 the payout is still to come.
    wait(game, 0.9);
    expect(game.view()).toMatchObject({ phase: "dealer", hands: [{ result: null }] });
    expect(casino.save.chips).toBe(975);
    wait(game, 5);
    expect([...felts]).toEqual([
      " v ",
      "10 v ",
      "10 v 6",
      "10,9 v 6",
      "10,9 v 6,?",
      "10,9 v 6,10",
      "10,9 v 6,10,13",
    ]);
    expect(casino.save).toMatchObject({
      chips: 1025,
      stats: { rounds: 1, won: 1, staked: 25, returned: 50 },
    });
    expect(casino.persist).toHaveBeenCalledOnce();
  });

  test.each([
    ["A 9 K 7", "", "Blackjack! +37", 1037],
    ["A A K K", "", "Push — your bet back", 1000],
    ["T 9 6 7 K", "KeyH", "Bust −25", 975],
    ["6 6 5 T 9 K", "KeyX", "Dealer busts +50", 1050],
    ["T 9 T 9 9 T", "KeyP Space Space", "You win +50", 1050],
    ["8 9 8 9 8 K 8 K", "KeyP KeyH KeyH", "Dealer wins −50", 950],
  ])("%s with %s reads “%s”", (cards, codes, text, chips) => {
    const { casino, game } = sitDown(cards);
    for (const code of `Enter ${codes}`.split(" ")) {
      game.key(code);
      // Long enough for the cards to come out, so that the next key finds a hand to act on.
      wait(game, 4);
    }
    expect([game.msg?.text, casino.save.chips]).toEqual([text, chips]);
  });

  test("the bet never exceeds the chips", () => {
    expect(sitDown("", 20).game.can("deal")).toBe(false);
    const { casino, game } = sitDown("8 T 8 T", 80);
    // From 25, the first two presses of Equal lead to 75, and the third is refused because 100 is
    // more than 80. Backspace leaves 50, and the deal takes that from the 80.
    press(game, "Equal Equal Equal Backspace Space");
    wait(game, 2);
    press(game, "KeyX KeyP KeyC");
    expect([game.bet, casino.save.chips, game.view().hands.length]).toEqual([50, 30, 1]);
    press(game, "Space");
    wait(game, 2);
    expect([game.bet, casino.save.chips]).toEqual([25, 30]);
  });

  test("a big win is bragged about; leaving in the middle of a hand forfeits the stake", () => {
    const { casino, game } = sitDown("A 9 K 7 T 9 T 7");
    game.click("chip:500");
    game.click("deal");
    wait(game, 3);
    expect(casino.brag).toHaveBeenCalledWith("🃏 you won 787 chips at blackjack");
    game.click("deal");
    wait(game, 3);
    game.close();
    // The natural on 25 + 500 pays 787, half a chip rounded off, which makes 1787. The second deal
    // takes another 525, and leaving brings none of it back.
    expect(casino.save.chips).toBe(1787 - 525);
    expect(casino.bjCards).toHaveBeenLastCalledWith(1, [], []);
  });
});
