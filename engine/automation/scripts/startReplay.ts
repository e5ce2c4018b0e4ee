import type { ContractSide } from "#model/engine/terminalMarkets";
import type { Market } from "../../markets/market";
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
  readOrder(answer: unknown): ScriptOrder | null;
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

  function consider(hook: string, { at, market, asset, ...question }: Question): void {
    running.now = at;
    const over = open.filter(({ trade }) => trade.closedAt <= at);
    open = open.filter(({ trade }) => trade.closedAt > at);
    for (const bet of over) tell("on_settle", at, bet);
    if (open.some((bet) => bet.market === market)) return;
    const order = question.readOrder(running.ask(hook, JSON.stringify([question.describe()])));
    if (!order) return;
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

  return {
    trades,
    refusals,
    async play(hook: string, questions: readonly Question[]): Promise<void> {
      const steps = running.each(questions, (question) => consider(hook, question));
      while (!steps.next().done) await new Promise(setImmediate);
    },
  };
}
