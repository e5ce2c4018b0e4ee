import type { AppConfig } from "#model/config/appConfig";
import type { CopiedWallet, CopyStatus } from "#model/engine/copyTrading";
import { findIdleReason } from "#model/engine/idleReason";
import { createDailyStops } from "../../bot/dailyStops";
import type { OrderPlan } from "../../bot/draftPosition";
import { hasReachedLimit, readBankrollUsd } from "../../bot/lifetimeLimit";
import { isUnsettled, type PositionRecord } from "../../bot/positionRecord";
import { amountOf, sumUsd } from "../../money/dollars";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import {
  drawPosition,
  type FollowedPosition,
  findWalletError,
  listFollowedPositions,
} from "./followedWallet";

/** Above the price at which the trader is seen to buy */
const MARKUP_CENTS = 2;

/** Buys what followed wallets buy, and sells once none of them holds it any more. */
export function createCopyEngine(world: World) {
  const { positions, markets } = world;
  /** Copies that none of `wallets` held when that list was last changed: nothing sells them any more. */
  const letGo = world.saved.section("copies-let-go", {
    wallets: [] as readonly string[],
    ids: [] as readonly number[],
  });
  /** Up to when each wallet's entries have been looked at; empty while copying is off. */
  let seenUntil = new Map<string, number>();
  let wasOnlyNew = true;

  const isLive = () => world.config.accountMode === "live";

  const listCopies = () => positions.listCurrent("copy").filter(isUnsettled);

  function look(): void {
    const { config, wallet } = world;
    // What they hold is asked for now, not at the next start.
    const seenBefore = wasOnlyNew && !config.copyOnlyNewEntries ? new Map<string, number>() : seenUntil;
    wasOnlyNew = config.copyOnlyNewEntries;
    seenUntil = new Map();
    if (!config.copyEnabled || (isLive() && !wallet.isConnected())) return;
    leaveWithOthers();
    for (const address of config.copyWallets) {
      const firstFrom = config.copyOnlyNewEntries ? world.now() : 0;
      const from = seenBefore.get(address) ?? firstFrom;
      const isReadable = findWalletError(world, address) === null;
      seenUntil.set(address, isReadable ? world.now() : from);
      if (isReadable) copyEntries(address, from);
    }
  }

  function copyEntries(address: string, from: number): void {
    const entries = listFollowedPositions(world, address).filter(({ enteredAt }) => enteredAt > from);
    // What a wallet held before it was followed is copied once at the most.
    for (const entry of entries) copy(address, entry, world.config.copyAllowReentries && from > 0);
  }

  function copy(address: string, entry: FollowedPosition, canRepeat: boolean): void {
    const { market, side, edgePts } = entry;
    if (!canRepeat && hasCopied(entry)) return;
    const order = planCopy(address, entry);
    if (typeof order === "string") return;
    const confidence = Math.min(99, markets.quote(market, side).askCents + edgePts);
    const plan = (positionId: number) => planCopy(address, entry, positionId);
    positions.open({ source: "copy", market, side, edgePts, confidence, ...order, plan });
  }

  /** Whether its market is copied, or was until the user or a stop sold the copy. */
  function hasCopied({ market, enteredAt }: FollowedPosition): boolean {
    return positions
      .listCurrent("copy")
      .filter(({ conditionId }) => conditionId === market.conditionId)
      .some(
        (copied) =>
          isUnsettled(copied) || (copied.filledContracts > 0 && Date.parse(copied.createdAt) >= enteredAt),
      );
  }

  /** The order as the settings allow it at this moment, or why they don't. `positionId` is its own, once it has one. */
  function planCopy(
    address: string,
    { market, side, costUsd }: FollowedPosition,
    positionId?: number,
  ): OrderPlan | string {
    const { config } = world;
    if (!config.copyWallets.includes(address)) return "its wallet is no longer followed";
    if (costUsd < config.copyMinTradeUsd) return "their position is too small";
    if (hasReachedLossLimit(world)) return "the loss limit was reached";
    const others = listCopies().filter(({ id }) => id !== positionId);
    if (others.length >= config.copyMaxConcurrent) return `${others.length} copies are open already`;
    const { askCents } = markets.quote(market, side);
    const balanceUsd = world.exchange.freeCashUsd("wallet");
    const contracts = sizeCopy(config, askCents, balanceUsd);
    if (contracts === 0) return "its price lies outside the range, or is too high for the size of a copy";
    const limitCents = Math.min(99, config.copyEntryMaxCents, askCents + MARKUP_CENTS);
    return { contracts, limitCents, mostUsd: readBudgetUsd(config, balanceUsd) };
  }

  function leaveWithOthers(): void {
    const others = listCopies().filter(
      ({ id, filledContracts }) => filledContracts > 0 && !letGo.value.ids.includes(id),
    );
    for (const copy of others) {
      const exits = listExits(copy);
      if (exits.length > 0 && Math.max(...exits) <= world.now()) positions.close(copy.id);
    }
  }

  /** When each followed wallet that was ever in it leaves its position. */
  function listExits({ conditionId, direction }: PositionRecord): number[] {
    const market = markets.find(conditionId);
    if (!market) return [];
    return world.config.copyWallets
      .map((address) => drawPosition(world, address, market))
      .flatMap((position) => (position?.side === direction ? position.leavesAt : []));
  }

  function describeWallet(address: string): CopiedWallet {
    const error = findWalletError(world, address);
    const held = error ? [] : listFollowedPositions(world, address);
    const readValueUsd = ({ market, side, contracts }: FollowedPosition) =>
      amountOf(contracts, markets.quote(market, side).midCents);
    return {
      address,
      short: `${address.slice(0, 6)}…${address.slice(-4)}`,
      positions: held.length,
      valueUsd: sumUsd(held, readValueUsd),
      error,
    };
  }

  world.onConfig(({ copyWallets }) => {
    if (copyWallets.join() === letGo.value.wallets.join()) return;
    const lost = listCopies().filter((copy) => Math.max(0, ...listExits(copy)) <= world.now());
    letGo.save({ wallets: copyWallets, ids: lost.map(({ id }) => id) });
  });
  // The stop trips also at a moment at which nobody asks.
  world.upkeep(1000, () => hasReachedLossLimit(world));
  world.every(() => Math.max(1, world.config.copyPollSec) * 1000, look);

  return {
    describe(): CopyStatus {
      const { config } = world;
      const authed = world.wallet.isConnected();
      const lossLimitHit = hasReachedLossLimit(world);
      const idleReason = findIdleReason("copy", config, world.exchange.freeCashUsd("wallet"));
      return {
        enabled: config.copyEnabled,
        authed,
        trading: config.copyEnabled && authed && isLive() && !lossLimitHit && !idleReason,
        wallets: config.copyWallets.map(describeWallet),
        openCopies: positions.listOpen("copy").length,
        todayPnlUsd: positions.todayPnlUsd("copy"),
        lossLimitHit,
        idleReason,
        sizing: {
          mode: config.copySizingMode,
          fixedUsd: config.copyFixedUsd,
          balancePct: config.copyBalancePct,
        },
        maxConcurrent: config.copyMaxConcurrent,
        entryMaxCents: config.copyEntryMaxCents,
      };
    },
  };
}

/** Contracts of one copy; 0 outside the price range, and where the money buys no whole order. */
export function sizeCopy(config: AppConfig, priceCents: number, balanceUsd: number): number {
  if (priceCents < config.copyEntryMinCents || priceCents > config.copyEntryMaxCents) return 0;
  const contracts = Math.floor((readBudgetUsd(config, balanceUsd) * 100) / priceCents + 1e-9);
  return contracts < SMALLEST_ORDER ? 0 : contracts;
}

/** What one copy may cost. */
function readBudgetUsd(
  { copySizingMode, copyFixedUsd, copyBalancePct }: AppConfig,
  balanceUsd: number,
): number {
  return copySizingMode === "fixed" ? copyFixedUsd : copyBalancePct * balanceUsd;
}

/** Limits guard money, so they bind in Live only. */
function hasReachedLossLimit(world: World): boolean {
  const { config, positions } = world;
  if (config.accountMode !== "live") return false;
  const hasLostDay =
    config.copyDailyLossLimit < 0 && positions.todayPnlUsd("copy") <= config.copyDailyLossLimit;
  if (world.part(createDailyStops).holds("copyDailyLossLimit", hasLostDay)) return true;
  const { copyLifetimeLossLimitUsd: usd, copyLifetimeLossLimitPct: share } = config;
  return hasReachedLimit(positions.lifetimePnlUsd("copy"), {
    usd,
    share,
    bankrollUsd: readBankrollUsd(world),
  });
}
