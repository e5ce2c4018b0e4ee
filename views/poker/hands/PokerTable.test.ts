/*
 * Plays the table against a fake host that records speech, feed lines, banners, bets and poses,
 * then checks what a viewer would have seen. Tests that need a running table begin with
 * startTable, which ingests a first snapshot and runs past the opening gap, so a hand that can be
 * dealt is already out when the test takes over. From there ingest supplies data without moving
 * time, and play steps the table forward while now() stays fixed at NOW. Whether data arrives
 * before or after a play therefore matters.
 */
import { describe, expect, test } from "vitest";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import type { ViewSnapshot } from "../../kit/liveView";
import { type Rng, seededRandom } from "../../kit/random";
import { makeAccount, makePosition, makeSettled, makeSignal, makeSnapshot } from "../../kit/testing/fixtures";
import { sigFeatures } from "../cast/handFeatures";
import { mapMembers, TABLE_MEMBERS } from "../cast/tableMembers";
import { LAKERS, makeForecast, makeSeats, minutesAgo, NOW } from "../testing/fixtures";
import { PokerTable } from "./PokerTable";
import { chooseSpeakers, flipToward } from "./personaHand";
import type { Pose, TableHost } from "./tableHost";

const STEP_S = 0.05;
/** Whatever may happen by chance does; the table votes its own mind. */
const OWN_MIND: Rng = () => 0;

function startTable(random: Rng = () => 0.5, first: Partial<ViewSnapshot> = {}) {
  const seen = {
    said: [] as string[],
    feed: [] as string[],
    history: [] as string[],
    banners: [] as string[],
    pot: 0,
  };
  const bets: (boolean | null)[] = TABLE_MEMBERS.map(() => null);
  const members = mapMembers(() => ({
    pose: "idle" as Pose,
    talking: 0,
    set(pose: Pose) {
      this.pose = pose;
    },
    climbSeconds: 0,
    climbTable(seconds: number) {
      this.climbSeconds = seconds;
    },
  }));
  const host: TableHost = {
    members,
    room: {
      feltColor: "",
      feltPulse: 0,
      tableShake: 0,
      // Replaces the entry in place, so the list keeps its length and its seat order.
      setBet: (seat, side) => bets.splice(seat, 1, side),
      dealerTap() {},
      setMood() {},
      setScore() {},
      feed: (line) => seen.history.push(line),
    },
    // push returns the new length, which is above 0, so this answers true every time.
    say: (who, text) => seen.said.push(`${who}: ${text}`) > 0,
    // Empties the same array, so `said` holds only what was spoken since the last clearing.
    clearSpeech: () => seen.said.splice(0),
    log: (text) => seen.feed.push(text),
    speaking() {},
    coins: (count) => {
      seen.pot += count;
    },
    showdown: (_hasWon, amount, market) => seen.banners.push(`${amount} ${market}`),
  };
  const table = new PokerTable({ host, random, now: () => NOW });
  const ingest = (fields: Partial<ViewSnapshot>) => table.ingest(makeSnapshot(fields));
  const play = (seconds: number) => {
    // Rounded, because a quotient a hair above a whole number would add a step.
    for (let step = 0; step < Math.round(seconds / STEP_S); step++) table.update(STEP_S);
  };
  const poses = () => TABLE_MEMBERS.map((id) => members[id].pose).join(" ");
  const scores = () => table.scoreRows.map(({ right, n }) => `${right}/${n}`).join(" ");
  ingest(first);
  // The opening gap of 1.2 seconds is 24 steps; one more leaves room for rounding errors in the
  // countdown.
  play(1.25);
  return { table, seen, bets, members, ingest, play, poses, scores };
}

const ALL_IDLE = "idle idle idle idle idle idle";

describe("what is played", () => {
  const signals = (...ids: number[]) => ids.map((id) => makeSignal(id));

  test("the first snapshot of a run gives one hand and settles nothing; later ones give all that is new", () => {
    const { seen, ingest, play, scores } = startTable(undefined, {
      signals: signals(2, 1),
      positions: [makeSettled(1, 5)],
    });
    // Signal 1 was passed over in the first snapshot and stays so. Signal 2 and position 1 are
    // known too, which leaves signals 4 and 3 to play and position 2 to settle.
    ingest({ signals: signals(4, 3, 2, 1), positions: [makeSettled(1, 5), makeSettled(2, 5)] });
    play(60);
    expect(seen.history).toEqual(["#1 Market 2", "#2 Market 4", "#3 Market 3"]);
    expect(seen.banners).toEqual(["+$5.00 Market 2"]);

    // Another run id makes this a first snapshot again: signal 5 and position 3 are skipped and
    // the scores restart, while the hand numbers run on to #4.
    ingest({
      account: makeAccount({ sessionRunId: 2 }),
      signals: signals(6, 5),
      positions: [makeSettled(3, 5)],
    });
    play(30);
    expect(seen.history.slice(3)).toEqual(["#4 Market 6"]);
    expect(scores()).toBe("0/0 0/0 0/0 0/0 0/0 0/0");
  });

  test("history that arrives late is treated as if it had been there at the start", () => {
    const { seen, ingest, play } = startTable();
    const [createdAt, resolvedAt] = [minutesAgo(5), minutesAgo(5)];
    // This is not the first snapshot, so only the age of its entries can mark them as history. Of
    // two signals one is played, and the settled position brings no banner.
    ingest({
      signals: [1, 2].map((id) => makeSignal(id, { createdAt })),
      positions: [makeSettled(1, 5, { resolvedAt })],
    });
    play(30);
    expect(seen).toMatchObject({ history: ["#1 Market 1"], banners: [] });
  });

  test("an engine that stops, or names its run late, is no new run: nothing is replayed and the scores stay", () => {
    const { seen, ingest, play, scores } = startTable(undefined, { account: null, signals: signals(1) });
    const lists = { signals: signals(1), positions: [makeSettled(1, 5)] };
    // The run id is known, gone with the account, null, and known again. If one of these steps
    // passed for a new run, the scores would be reset; as it is, the trade settles once and counts
    // once.
    for (const account of [makeAccount(), null, makeAccount({ sessionRunId: null }), makeAccount()]) {
      ingest({ account, ...lists });
      play(13);
    }
    expect(seen).toMatchObject({ history: ["#1 Market 1"], banners: ["+$5.00 Market 1"] });
    expect(scores()).toBe("0/1 0/1 1/1 1/1 0/1 1/1");
  });

  test("the bot decides no hand while its engine is down", () => {
    const { seen, ingest, play } = startTable(undefined, { signals: signals(1), account: null });
    play(30);
    expect(seen.history).toEqual([]);
    // The signal stayed in the queue and the gap ran out during the 30 seconds, so the hand is
    // dealt on the first step after the account returns.
    ingest({ signals: signals(1) });
    play(2);
    expect(seen.history).toEqual(["#1 Market 1"]);
  });

  test("after a restart, the last run's trades don't settle again when their list comes back", () => {
    const { seen, ingest, play, scores } = startTable();
    const account = makeAccount({ sessionRunId: 2, sessionStartedAt: minutesAgo(-10) });
    ingest({ account });
    // Negative minutes lie after NOW. The new run starts at +10, so position 0, resolved at +5,
    // belongs to the run before, and only position 1, resolved at +11, settles.
    const positions = [-5, -11].map((minutes, id) => makeSettled(id, 5, { resolvedAt: minutesAgo(minutes) }));
    ingest({ account, positions });
    play(20);
    expect(seen.banners).toEqual(["+$5.00 Market 1"]);
    expect(scores()).toBe("0/1 0/1 1/1 1/1 0/1 1/1");
  });

  test("of five signals at once, whales and large ones are kept", () => {
    const { seen, ingest, play } = startTable();
    const momentum = [10, 900, null].map((dollarValue, id) =>
      makeSignal(id, { source: "momentum", dollarValue }),
    );
    // The two whales come first despite their $2 and $1, then the momentum signals of $900 and
    // $10. The one without a value is dropped.
    ingest({ signals: [...momentum, makeSignal(3, { dollarValue: 1 }), makeSignal(4, { dollarValue: 2 })] });
    // A hand and its gap take about 12 seconds, so a fifth hand would have shown up within this
    // time.
    play(70);
    expect(seen.history).toEqual(["#1 Market 4", "#2 Market 3", "#3 Market 1", "#4 Market 0"]);
  });
});

describe("a hand of the personas", () => {
  test("goes from argument to vote to verdict, and leaves the table as it was", () => {
    const signal = makeSignal(1, {
      ...LAKERS,
      category: "sports",
      dollarValue: 2_400_000,
      edgePts: 8.25,
      confidence: 70.6,
      traded: true,
    });
    const { table, seen, bets, play, poses } = startTable(undefined, { signals: [signal] });
    expect(table.hand?.texts).toMatchObject({
      kicker: "SPORTS  ·  🐋 WHALE",
      dirLine: "YES @ 50¢",
      facts: "🐋 $2400K whale  ·  edge 8.3  ·  conf 71%",
    });
    // The steps follow the phases: the argument is under way here, the bets are down 1.5 seconds
    // later, the verdict is in the feed after one more, and the last 3.6 seconds clear the table.
    play(5.4);
    expect(table.hand?.phase).toBe("argue");
    expect(seen.said[0]).toMatch(/^fomo: /);
    play(1.5);
    expect(bets).toEqual([false, false, true, true, true, true]);
    play(1);
    expect(seen.feed).toEqual(["♠ #1 BOT CALLS 4–2 · Lakers win"]);
    play(3.6);
    // The set shrinks to null alone only if every seat's bet has been taken back.
    expect([table.hand, poses(), new Set(bets)]).toEqual([null, ALL_IDLE, new Set([null])]);
  });

  const filled = [makePosition(1, { filledContracts: 30 })];
  // Each row's positions and `later` fields arrive after the deal. The stamp takes its count from
  // the bot's own position on the signal: the external 500 contracts are ignored in favour of the
  // 12.5 simulated ones. Without a position the count is left out, and without a price so is the
  // "@ 50¢".
  test.for<{
    name: string;
    signal: Partial<SignalRecord>;
    later?: Partial<SignalRecord>;
    positions?: BotPosition[];
    stamp: string;
    dealer: string;
  }>([
    {
      name: "agrees",
      signal: { edgePts: 12, traded: true },
      positions: filled,
      stamp: "BOT CALLS: BUY 30× YES @ 50¢",
      dealer: "THE BOT CALLS.",
    },
    {
      name: "calls a simulated trade, on a market of which the user holds more",
      signal: { edgePts: 12, traded: true },
      positions: [
        makePosition(1, { signalSource: "external", filledContracts: 500 }),
        makePosition(2, { ticker: "market-1", signalId: 1, status: "dry_run", filledContracts: 12.5 }),
      ],
      stamp: "BOT CALLS: BUY 12.5× YES @ 50¢ (paper)",
      dealer: "THE BOT CALLS.",
    },
    {
      name: "is overruled",
      signal: { edgePts: 12 },
      stamp: "BOT FOLDS: pass on Market 1 · table bet 4–2",
      dealer: "OVERRULED!",
    },
    {
      name: "is split",
      signal: { priceCents: null, traded: true },
      stamp: "BOT CALLS: BUY YES",
      dealer: "split table. the bot decides.",
    },
    {
      name: "was quicker than the bot",
      signal: { edgePts: 12 },
      later: { traded: true },
      stamp: "BOT CALLS: BUY YES @ 50¢",
      dealer: "THE BOT CALLS.",
    },
  ])("the verdict when the table $name", ({ signal, later, positions = [], stamp, dealer }) => {
    const { table, seen, ingest, play } = startTable(OWN_MIND, { signals: [makeSignal(1, signal)] });
    // Has the id of the played signal but another source, and stands first in the list. A search
    // by id alone would find this untraded one and turn the calls into folds.
    const namesake = makeSignal(1, { source: "momentum" });
    // The hand is already running, so the verdict has to read the latest snapshot and not the one
    // it was dealt from.
    ingest({ signals: [namesake, makeSignal(1, { ...signal, ...later })], positions });
    play(7.8);
    expect(`${table.hand?.stamp?.text}: ${table.hand?.stamp?.sub}`).toBe(stamp);
    expect(seen.said.at(-1)).toBe(`dealer: ${dealer}`);
  });

  test("whatever the votes, flipping gives the bot a majority without greed or panic, and the quant gets a word", () => {
    const random = seededRandom(1);
    // The lower six bits are the votes by seat, and the seventh is the bot's side, so all 64
    // line-ups are tried for both sides. Pattern 70 is 64 + 2 + 4: the bot says YES, seats 1 and 2
    // agree, and flipping must raise that count from 2 to 4.
    for (let pattern = 0; pattern < 128; pattern++) {
      const votes = mapMembers((_, seat) => (pattern >> seat) % 2 === 1);
      const side = pattern >= 64;
      const count = (cast: typeof votes) => TABLE_MEMBERS.filter((id) => cast[id] === side).length;
      const flipped = flipToward(votes, side);
      // Four of six is the smallest majority. A larger one is left as it is.
      expect(count(flipped)).toBe(Math.max(4, count(votes)));
      expect(flipped).toMatchObject({ greed: votes.greed, panic: votes.panic });
      const speakers = chooseSpeakers(sigFeatures(makeSignal(1), null), votes, random);
      // Leaving out the first speaker checks that the quant has a turn later than the opening one.
      expect(speakers.slice(1)).toContain("quant");
      expect(new Set(speakers).size).toBe(speakers.length);
    }
  });

  // 0.2 minutes round to 0 and read "just now"; 150 minutes are 2.5 hours and round up to 3. One
  // minute past 24 hours the analysis is no longer cited, and the quant falls back on a line of
  // its own.
  test.for([
    [0.2, "quant: local, just now: fair 61¢ · buy"],
    [150, "quant: local, 3h ago: fair 61¢ · buy"],
    [24 * 60 + 1, "quant: sample size: one. pass."],
  ] as const)("the quant on an analysis that is %d minutes old", ([minutes, line]) => {
    const { table, seen, play } = startTable(undefined, { signals: [makeSignal(1, { ticker: "lakers" })] });
    // Filed after the deal, so the hand must look the citation up later and not copy it at the
    // start.
    table.noteAnalysis(
      { kind: "aiAnalysis", ...LAKERS, provider: "local", fairCents: 61, verdict: "buy" },
      NOW - minutes * 60_000,
    );
    play(5.5);
    expect(seen.said).toContain(line);
  });
});

describe("settlements", () => {
  test("are scored by the votes of their own signal, not by those of another source with its id", () => {
    const { ingest, scores } = startTable(undefined, {
      signals: [makeSignal(7, { edgePts: 20, confidence: 90 })],
    });
    ingest({ positions: [makeSettled(1, 5, { signalId: 7 })] });
    expect(scores()).toBe("1/1 0/1 1/1 1/1 1/1 1/1");
    // No votes are filed for the momentum signal 7, so they are worked out from the position. With
    // the votes of the other signal 7, the five members who were right about the win would all be
    // wrong about this loss, and seats 0, 3 and 4 would stand at 1/2.
    ingest({ positions: [makeSettled(2, -5, { signalId: 7, signalSource: "momentum" })] });
    expect(scores()).toBe("2/2 1/2 1/2 2/2 2/2 1/2");
  });

  // The money decides the reaction, not outcomeCorrect: the loss of $0.30 was called correctly and
  // still brings out panic and doubt. A null result is shown as a dash and treated like a loss.
  test.for<{
    pnlUsd: number;
    fields?: Partial<BotPosition>;
    pot: number;
    feed: string;
    speakers: string[];
  }>([
    { pnlUsd: 5, pot: 3, feed: "💰 settled +$5.00 · Market 1", speakers: ["greed"] },
    { pnlUsd: 50, pot: 18, feed: "💰 settled +$50.00 · Market 1", speakers: ["greed"] },
    { pnlUsd: -8, pot: 0, feed: "🚨 settled −$8.00 · Market 1", speakers: ["panic", "doubt"] },
    {
      pnlUsd: 5,
      fields: { status: "dry_run" },
      pot: 3,
      feed: "💰 settled +$5.00 (paper) · Market 1",
      speakers: ["greed"],
    },
    {
      pnlUsd: -0.3,
      fields: { outcomeCorrect: 1 },
      pot: 0,
      feed: "🚨 settled −$0.30 · Market 1",
      speakers: ["panic", "doubt"],
    },
    {
      pnlUsd: 0,
      fields: { pnlUsd: null },
      pot: 0,
      feed: "🚨 settled — · Market 1",
      speakers: ["panic", "doubt"],
    },
  ])("$feed", ({ pnlUsd, fields, pot, feed, speakers }) => {
    const { seen, ingest, play } = startTable();
    ingest({ positions: [makeSettled(1, pnlUsd, fields)] });
    // The first reaction waits until 6 seconds after the start, and startTable has used up 1.25 of
    // them.
    play(7);
    expect(seen).toMatchObject({ pot, feed: [feed] });
    expect(seen.said.map((line) => line.split(":")[0])).toEqual(speakers);
  });

  test("wait for the end of a hand, and their pose ends though it outlasts that hand", () => {
    const { seen, ingest, play, poses } = startTable(undefined, { signals: [makeSignal(1)] });
    ingest({ positions: [makeSettled(1, 5)] });
    // The wait for a first reaction ended long before this, so only the hand still holds the
    // settlement back.
    play(10.3);
    expect(seen.banners).toEqual([]);
    play(0.6);
    expect(poses()).toContain("gloat");
    play(2);
    expect(poses()).toBe(ALL_IDLE);
  });
});

describe("a hand of the forecasters", () => {
  function startAgents(...calls: [fair: number, mid: number | null][]) {
    const started = startTable();
    const rows = calls.map(([fairValueCents, marketMidCents], index) =>
      makeForecast("abcdef".charAt(index), { fairValueCents, marketMidCents }),
    );
    const seats = makeSeats(rows);
    // The change of players aborts and sets a gap of 0.8 seconds, which the one second played
    // below outlasts.
    started.table.setSeats(seats);
    // Nobody has a call on this ticker, so it yields no hand and uses up no number: the Lakers
    // follow as #1.
    started.table.noteAgenda("uncalled", null);
    started.table.noteAgenda("lakers", LAKERS.title);
    started.play(1);
    return { ...started, seats };
  }

  // A fair value above the mid votes YES and one below it votes NO. A fair value equal to the mid,
  // as in 50 against 50, casts no vote, which makes the second tally 0–1, and neither does a call
  // without a mid. Equal values are shown once, not as a range.
  test.for<{ calls: [number, number | null][]; stamp: string; facts: string; feed: string }>([
    {
      calls: [
        [60, 50],
        [70, 52],
      ],
      stamp: "YES CHEAP",
      facts: "mid was 50¢–52¢",
      feed: "fair 60¢–70¢ · 2–0",
    },
    {
      calls: [
        [40, 50],
        [50, 50],
      ],
      stamp: "NO CHEAP",
      facts: "mid was 50¢",
      feed: "fair 40¢–50¢ · 0–1",
    },
    {
      calls: [
        [60, 50],
        [40, 50],
      ],
      stamp: "SPLIT",
      facts: "mid was 50¢",
      feed: "fair 40¢–60¢ · 1–1",
    },
    {
      calls: [
        [60, null],
        [60, null],
      ],
      stamp: "NO VOTE",
      facts: "no two-sided quote",
      feed: "fair 60¢",
    },
  ])("ends in $stamp", ({ calls, stamp, facts, feed }) => {
    const { table, seen, play } = startAgents(...calls);
    play(8);
    expect(table.hand).toMatchObject({ approved: null, stamp: { text: stamp }, texts: { facts } });
    expect(seen.feed).toEqual([`♠ #1 Lakers win · ${feed}`]);
  });

  test("isn't queued again while it runs, survives a refresh, and is aborted when the players change", () => {
    const { table, seen, seats, bets, play, poses } = startAgents([60, 50], [40, 50]);
    table.noteAgenda("lakers", null);
    // A new array with the same players in the same order, so the hand goes on.
    table.setSeats([...seats]);
    play(7);
    expect(seen.said.slice(0, 2)).toEqual(["greed: fair 60¢ · mid was 50¢", "fomo: fair 40¢ · mid was 50¢"]);
    expect(bets).toEqual([null, null, true, false, null, null]);
    // The order counts as part of the line-up, so reversing it aborts. The agenda is kept, and as
    // no new hand follows, the second note about the Lakers was indeed not queued.
    table.setSeats(seats.toReversed());
    play(5);
    expect([table.hand, poses(), new Set(bets), seen.feed]).toEqual([null, ALL_IDLE, new Set([null]), []]);
  });

  test("those who take over in the middle of the personas' payday neither speak its lines nor dance on", () => {
    const { table, seen, members, play } = startTable();
    table.payday();
    play(0.6);
    // Going from no seats to two is a change of players, so the abort has to drop the lines and
    // the dance that payday still had to come.
    table.setSeats(makeSeats([makeForecast("a"), makeForecast("b")]));
    play(5);
    expect([seen.said, members.greed.climbSeconds]).toEqual([[], 0]);
  });

  test("at a payday only those who sit cheer", () => {
    const { table, seen, poses } = startAgents([60, 50], [40, 50]);
    table.payday();
    // No time has passed since payday was called, so the poses and the coins come at once.
    expect([poses(), seen.pot]).toEqual(["idle idle cheer cheer idle idle", 160]);
  });
});

test("at the personas' payday everyone has a say, and only then is the trade's showdown played", () => {
  const { table, seen, ingest, play, poses } = startTable();
  // Uses up the wait for the first reaction, so that only payday can delay the showdown.
  play(6);
  ingest({ positions: [makeSettled(1, 90)] });
  // Called before any step is played, or the settlement would be reacted to ahead of payday.
  table.payday();
  expect(poses()).toBe("wild cower wild wild wild wild");
  play(5.4);
  expect(seen.said.map((line) => line.split(":")[0]).join(" ")).toBe(
    "greed fomo panic doubt quant risk dealer",
  );
  play(2);
  expect([poses(), seen.banners]).toEqual([ALL_IDLE, ["+$90.00 Market 1"]]);
});
