import type { ContractSide } from "#model/engine/terminalMarkets";
import type { Market } from "../../markets/market";
import { RandomSource } from "../../world/randomSource";
import type { World } from "../../world/world";
import { holdToEnd } from "../backtests/replayWindows";
import { pnlOf, type ReplayedTrade } from "../backtests/summarizeTrades";
import { describePosition } from "./hookRecords";
import type { RunningScript } from "./python/runningScript";
import type { ScriptOrder } from "./scriptAnswers";
import { fitOrder } from "./scriptRails";

/** What a hook is asked about a market at some moment of the past. It changes nothing, so it may end anywhere. */
export interface Question {
  at: number;
  market: Market;
  asset: string;
  describe(): object;
  readOrder(answer: unknown): ScriptOrder;
}

/** Of the time: by then it shows how quick the script is. */
const TRIAL_SHARE = 0.05;
const PAUSE_MS = 5;

let lastPause: Promise<unknown> = Promise.resolve();

/** Replays take turns, and requests are answered between them. */
function takeTurn<Result>(work: () => Result): Promise<Result> {
  const turn = lastPause.then(work);
  const pause = () => new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
  lastPause = turn.then(pause, pause);
  return turn;
}

/** Lets the script answer in the order of time, and holds to their end what its orders within the limits buy. */
export function startReplay(world: World, running: RunningScript) {
  const { markets, config } = world;
  const trades: ReplayedTrade[] = [];
  const refusals = new Set<string>();
  let open: { market: Market; side: ContractSide; trade: ReplayedTrade }[] = [];

  function tell(hook: string, at: number, { market, side, trade }: (typeof open)[number]): void {
    if (!running.hooks.includes(hook)) return;
    const { contracts, priceCents: entryCents } = trade;
    const pnlUsd = at < trade.closedAt ? null : pnlOf(trade);
    running.ask(
      hook,
      JSON.stringify([describePosition(world, market, at, { side, contracts, entryCents, pnlUsd })]),
    );
  }

  function settle(until: number): void {
    const over = open.filter(({ trade }) => trade.closedAt <= until);
    open = open.filter(({ trade }) => trade.closedAt > until);
    for (const bet of over) tell("on_settle", bet.trade.closedAt, bet);
  }

  function consider(hook: string, { at, market, asset, ...question }: Question): void {
    running.now = at;
    settle(at);
    if (open.some((bet) => bet.market.ticker === market.ticker)) return;
    const answer = running.ask(hook, JSON.stringify([question.describe()]));
    if (answer === null) return;
    const order = question.readOrder(answer);
    const priceCents = markets.quote(market, order.side, at).askCents;
    const fitted = fitOrder(config, order, priceCents, open.length);
    if (!fitted) return;
    const { contracts, refusal } = fitted;
    if (refusal !== null) {
      refusals.add(refusal);
      return;
    }
    const trade = holdToEnd(markets, market, { asset, side: order.side, contracts, priceCents });
    const bet = { market, side: order.side, trade };
    trades.push(trade);
    open.push(bet);
    tell("on_fill", at, bet);
  }

  const replay = {
    trades,
    refusals,
    /** How many of the items there was time for */
    played: 0,
    /** Asks about all items, or about as many from the whole span as the time allows. */
    async play<Item>(
      hook: string,
      items: readonly Item[],
      listQuestions: (item: Item) => Iterable<Question>,
      limitMs: number,
    ): Promise<void> {
      const endsAt = performance.now() + limitMs;
      const random = new RandomSource(0);
      function* askInTime(): Iterable<Question> {
        // What it waited for its first turn says nothing about the script.
        const startedAt = performance.now();
        for (const [index, item] of items.entries()) {
          const now = performance.now();
          const spentMs = now - startedAt;
          const isTrial = spentMs < TRIAL_SHARE * limitMs;
          const affordable = isTrial ? items.length : (replay.played * (endsAt - now)) / spentMs;
          // Even steps could meet the same hours of each day.
          if (random.fraction() * (items.length - index) > affordable) continue;
          replay.played += 1;
          yield* listQuestions(item);
        }
      }
      const steps = running.each(askInTime(), (question) => consider(hook, question));
      while (performance.now() < endsAt) if ((await takeTurn(() => steps.next())).done) break;
      running.each([Number.POSITIVE_INFINITY], settle).next();
    },
  };
  return replay;
}
