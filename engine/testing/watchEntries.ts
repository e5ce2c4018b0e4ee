/*
 * Checks the engines from outside while a test world runs, and collects the breaches it finds as
 * sentences in one array, which is returned at once and goes on growing. Entries come in by three
 * ways: position updates through a wrapped `world.emit`, wallet buys through `ledger.onFill`, and
 * perps trades through a wrapped `perps.trade`. They end in `note`, which weighs the limits listed
 * for the entry and adds the switch, the account mode and the daily stop kept in `endedOn`.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { BotPosition, PositionSource } from "#model/engine/ledger";
import { createBetStore } from "../automation/crypto/betStore";
import { createPerpsAccount } from "../automation/perps/perpsAccount";
import { listTradesToday, sumTrades } from "../automation/perps/perpsFigures";
import { isUnsettled, type PositionRecord } from "../bot/positionRecord";
import { amountOf, roundCents, sumUsd } from "../money/dollars";
import { unfilledSize } from "../money/exchangeOrder";
import type { Fill } from "../money/ledger";
import type { World } from "../world/world";

type Engine = "main" | "copy" | "script" | "crypto15m" | "perps";

/** A setting, what it allows, and what an entry comes to: too much where the last is the higher one. */
type Use = [setting: string, most: number, used: number];

/**
 * The keys also decide which fill origins the `onFill` handler looks at.
 */
const switches: Record<Engine, (config: AppConfig) => boolean> = {
  main: (config) => config.enableTrading,
  copy: (config) => config.copyEnabled,
  script: (config) => config.scriptsLiveEnabled,
  crypto15m: (config) => config.crypto15mEnabled,
  perps: (config) => config.perpsEnabled,
};

/**
 * Looks at each entry of the engines in the moment in which it is sent or filled, and writes down what the settings
 * don't allow. It reads them as the pages explain them, and shares no rule with the engines.
 */
export function watchEntries(world: World): readonly string[] {
  const faults: string[] = [];
  const { ledger, positions } = world;
  const wallet = ledger.account("wallet");
  const perps = world.part(createPerpsAccount);
  const bets = world.part(createBetStore);
  const isLive = () => world.config.accountMode === "live";
  const today = () => world.nowIso().slice(0, 10);
  // Today may have begun within the past that was written at the start, so what was created before
  // `past.to` doesn't count.
  const isOfToday = ({ createdAt }: PositionRecord) =>
    createdAt.startsWith(today()) && Date.parse(createdAt) >= world.past.to;
  const isOfMain = (source: PositionSource) => source === "whale" || source === "momentum";

  /** What each daily stop counts, above 0 for a loss. */
  const losses: [Engine, limit: keyof AppConfig, lossUsd: () => number][] = [
    ["main", "stopLossOnDay", () => -sumUsd(listLostByMain(), ({ pnlUsd }) => pnlUsd)],
    ["copy", "copyDailyLossLimit", () => -positions.todayPnlUsd("copy")],
    ["crypto15m", "crypto15mDailyLossLimit", () => -bets.todayPnlUsd()],
    [
      "perps",
      "perpsDailyLossLimit",
      () => -sumTrades(listTradesToday(world)).netPnlUsd - perps.unrealizedUsd(),
    ],
  ];
  /** The day on which an engine's stop has tripped. */
  const endedOn = new Map<Engine, string>();

  // Wins aren't filtered out, so the sum over this list is the net result of the day, not the
  // losses alone.
  function listLostByMain(): PositionRecord[] {
    return positions
      .settledToday()
      .filter((p) => isOfMain(p.signalSource) && Date.parse(p.createdAt) >= world.past.to);
  }

  // A minimum is passed the other way round, with the setting as `used`: at a price of 15 and a
  // minimum of 20, 20 > 15 is a breach. The small tolerance absorbs rounding in sums. With
  // `isReal` false, the account mode and the daily stop are left out.
  function note(engine: Engine, uses: Use[], isReal = true): void {
    const { config } = world;
    const found = uses.flatMap(([setting, most, used]) =>
      used > most + 1e-6 ? `${setting} is ${roundCents(most)}, and it came to ${roundCents(used)}` : [],
    );
    if (!switches[engine](config)) found.push("it is switched off");
    if (isReal && !isLive()) found.push("the application is in Paper");
    if (isReal && endedOn.get(engine) === today()) found.push("its daily loss limit was reached");
    for (const fault of found) faults.push(`${world.nowIso()} ${engine} bought, but ${fault}`);
  }

  function listUses(position: PositionRecord): Use[] {
    const { config } = world;
    const priceCents = position.avgFillPriceCents ?? position.limitPriceCents ?? 0;
    // Whale and momentum positions share the limits of the main engine; any other source is
    // counted by itself.
    const isOwn = isOfMain(position.signalSource)
      ? isOfMain
      : (source: PositionSource) => source === position.signalSource;
    const listed = positions.listCurrent().filter(({ signalSource }) => isOwn(signalSource));
    const open = listed.filter(isUnsettled);
    if (position.signalSource === "copy") {
      return [
        ["Min entry price", priceCents, config.copyEntryMinCents],
        ["Max entry price", config.copyEntryMaxCents, priceCents],
        ["Max open copies", config.copyMaxConcurrent, open.length],
      ];
    }
    if (!isOfMain(position.signalSource)) {
      return [
        ["Max entry", config.scriptMaxEntryCents, priceCents],
        ["Max size", config.scriptMaxContracts, position.filledContracts],
        ["Max open/script", config.scriptMaxOpen, open.length],
      ];
    }
    const claims = world.exchange
      .working("wallet")
      .filter(({ origin }) => origin === "main")
      .map((order) => ({ id: order.id, usd: amountOf(unfilledSize(order), order.priceCents) }));
    const claimedUsd = sumUsd(claims, ({ usd }) => usd);
    const ownClaimUsd = claims.find(({ id }) => id === position.orderId)?.usd ?? 0;
    // What the whole order may come to: 6 dollars filled and 4 still resting make 10.
    const spentUsd = (position.costUsd ?? 0) + ownClaimUsd;
    // Before it paid for the spread and the fee.
    const balanceUsd = wallet.totals().totalUsd + 0.05 * spentUsd;
    const inEvent = open.filter(({ eventTicker }) => eventTicker === position.eventTicker);
    // Counts break a limit only above it, so a maximum of 3 allows three. Exposure adds resting
    // orders to the cost of open positions: with 1000 dollars in total, 20 spent and a fraction of
    // 0.5, the limit is 0.5 * 1001 = 500.50.
    const uses: Use[] = [
      ["Min entry price", priceCents, config.minEntryPriceCents],
      ["Max entry price", config.maxEntryPriceCents, priceCents],
      ["Hard cap per trade", config.hardMaxPositionUsd, spentUsd],
      ["Max open positions", config.maxOpenPositions, open.length],
      ["Max positions per event", config.maxPositionsPerEvent, inEvent.length],
      [
        "Max total exposure",
        config.maxTotalExposureFraction * balanceUsd,
        sumUsd(open, ({ costUsd }) => costUsd) + claimedUsd,
      ],
    ];
    if (!isLive()) return uses;
    const reserveUsd = config.minCashReserveFraction * wallet.totals().totalUsd;
    uses.push(["Min cash reserve", world.exchange.freeCashUsd("wallet"), reserveUsd]);
    if (!config.unlimitedDailyNewPositions)
      uses.push(["Max new positions / day", config.maxDailyNewPositions, listed.filter(isOfToday).length]);
    return uses;
  }

  // Positions that exist already count as seen, so only later ones are judged.
  const sent = new Set(positions.records().map(({ id }) => id));
  const { emit } = world;
  world.emit = (name, data) => {
    emit(name, data);
    if (name !== "position:update") return;
    const position = positions.records().findLast(({ id }) => id === (data as BotPosition).id);
    const isSimulated = position?.status === "dry_run";
    // A simulated entry counts from its first filled contract, a real one from the moment it has
    // an order id. Until then it isn't put into `sent`, so a later update can still bring it here.
    const hasLeft = isSimulated ? position.filledContracts > 0 : position?.orderId;
    if (!position || !hasLeft || sent.has(position.id) || position.signalSource === "external") return;
    sent.add(position.id);
    const engine = isOfMain(position.signalSource)
      ? "main"
      : position.signalSource === "copy"
        ? "copy"
        : "script";
    if (isUnsettled(position)) note(engine, listUses(position), !isSimulated);
  };

  ledger.onFill((account, fill) => {
    const { origin, action } = fill;
    // Sells and other accounts are no entries. Fills of origins other than crypto15m get an empty
    // list, which still has `note` check the switch, the mode and the stop.
    if (account !== "wallet" || action !== "buy" || !(origin in switches)) return;
    note(origin as Engine, origin === "crypto15m" ? listBetUses(fill) : []);
  });

  function listBetUses({ orderId, priceCents, amountUsd, feeUsd }: Fill): Use[] {
    const { crypto15mEntryMax, crypto15mMaxConcurrent, crypto15mMaxLossPct } = world.config;
    const order = world.exchange.orders("wallet", 50).find(({ id }) => id === orderId);
    // One that has rested was sent under the settings of that time.
    if (order?.orderType !== "FAK") return [];
    // The fill is added back to get the cash before the bet: 489.80 left, 10 paid and 0.20 in fees
    // make 500, so a share of 0.02 allows 10 dollars.
    const cashUsd = wallet.cashUsd() + amountUsd + feeUsd;
    const open = bets.listOpen().filter((bet) => !bet.isSimulated);
    return [
      ["Skip above", crypto15mEntryMax * 100, priceCents],
      ["Max concurrent", crypto15mMaxConcurrent, open.length],
      [
        "Max loss / bet",
        crypto15mMaxLossPct > 0 ? crypto15mMaxLossPct * cashUsd : Number.POSITIVE_INFINITY,
        amountUsd,
      ],
    ];
  }

  const { trade } = perps;
  perps.trade = (market, order, at) => {
    // The trade has to be booked first, since the position is read below as it stands afterwards.
    trade(market, order, at);
    const heldUsd = Math.abs(perps.position(market.symbol).qty * order.price);
    // Selling part of a long position reduces it and isn't held against the limit, even if what
    // remains is still above it.
    const isAdding = perps.position(market.symbol).qty > 0 === order.isBuy;
    if (!order.isTaker)
      note("perps", isAdding ? [["Max inventory", world.config.perpsMaxInventoryUsd + 0.01, heldUsd]] : []);
  };

  world.upkeep(1000, () => {
    for (const [engine, limit, lossUsd] of losses) {
      // Limits are written as negative amounts: -50 trips at a loss of 50 or more, while 0 or a
      // positive value sets no stop. The day is stored rather than a flag, so a stop lapses by
      // itself when the date changes.
      const mostUsd = -Number(world.config[limit]);
      if (isLive() && mostUsd > 0 && lossUsd() >= mostUsd) endedOn.set(engine, today());
    }
  });
  // A changed limit lifts the stop that the old one tripped; the next check can trip it again
  // under the new value.
  world.onConfig((config, previous) => {
    for (const [engine, limit] of losses) if (config[limit] !== previous[limit]) endedOn.delete(engine);
  });
  return faults;
}
