import type { Complete } from "#model/engine/maybe";
import { isTriggered, standingTraits } from "#model/engine/standingTraits";
import type {
  StandingInstruction,
  StandingInstructions,
  StandingItem,
  StandingRequest,
} from "#model/engine/terminalOrders";
import { standingKindLabels } from "#model/texts/standingKinds";
import { dropFloatError } from "#model/values/dropFloatError";
import { SMALLEST_ORDER, subtractContracts, unfilledSize } from "../money/exchangeOrder";
import type { AccountName, MarketSide } from "../money/ledger";
import { sideKey } from "../money/sideKey";
import type { Shape } from "../world/shape";
import type { World } from "../world/world";
import { formatCents } from "./orderTexts";
import { previewSell } from "./previewSell";
import { sendSell } from "./sellPosition";
import type { ManualAccount } from "./tradingAccount";
import { tradingAccount } from "./tradingAccount";

interface Outcome {
  isBlocked: boolean;
  /** What happened, for the user; null when there is nothing more to say. */
  result: string | null;
  /** Contracts sold so far, while others are still to be sold. */
  soldSize?: number;
}

const CHECK_EVERY_MS = 1000;

const instructionShape: Shape = {
  id: "string",
  account: "string",
  conditionId: "string",
  side: "string",
  kind: "string",
  triggerCents: "number",
};

/** An instruction as it is kept. */
interface StandingRecord extends Complete<StandingInstruction> {
  /** Whose contracts it guards: those of the account mode in which it was written. */
  account: ManualAccount;
  /** Contracts that it has sold, once it was triggered and others are still to be sold. */
  soldSize?: number;
}

/** Keeps the user's stops, take-profits and alerts, and acts on them by itself. */
export function createStandingInstructions(world: World) {
  const section = world.saved.section(
    "standing",
    { instructions: [] as StandingRecord[], lastId: 0 },
    { instructions: [instructionShape] },
  );

  function change(id: string, changes: Partial<StandingRecord>): void {
    const instructions = section.value.instructions.map((old) =>
      old.id === id ? { ...old, ...changes } : old,
    );
    section.save({ instructions });
  }

  const find = (id: string) => section.value.instructions.find((record) => record.id === id);

  function watch(): void {
    for (const { id } of section.value.instructions) {
      // The one before it may have sold its contracts a moment ago.
      const instruction = find(id);
      if (!instruction?.armed || instruction.firedAt) continue;
      const { conditionId, side, kind, triggerCents, soldSize } = instruction;
      const market = world.markets.find(conditionId);
      if (!market || !world.markets.isOpen(market)) {
        const missed = soldSize !== undefined ? "everything was sold" : "the price reached the trigger";
        change(id, { armed: false, note: `The market closed before ${missed}.` });
        continue;
      }
      const priceCents = world.markets.quote(market, side).midCents;
      const isWatching = explainPause(world, instruction) === null;
      if (isWatching && isTriggered(kind, triggerCents, priceCents)) fire(instruction, priceCents);
    }
  }

  function fire(instruction: StandingRecord, priceCents: number): void {
    const { id, kind, title, conditionId, triggerCents } = instruction;
    const { isBlocked, result, soldSize } = standingTraits[kind].sells
      ? sell(instruction)
      : { isBlocked: false, result: null };
    if (soldSize !== undefined) {
      change(id, { soldSize });
      // The user knows since the first try and the first sale, and the next ones may follow every second.
      if (instruction.soldSize || instruction.soldSize === soldSize) return;
    } else {
      // A blocked one is left to the user, who can arm it again; it would otherwise be tried every second.
      const outcome = isBlocked ? { note: result } : { firedAt: world.nowIso(), note: null };
      change(id, { armed: false, ...outcome });
    }
    world.emit("terminal:standing", {
      kind,
      title,
      conditionId,
      priceCents,
      triggerCents,
      blocked: isBlocked,
      result,
    });
    const market = title ?? conditionId;
    world.log(
      isBlocked ? "WARN" : "INFO",
      "trader",
      `Standing instruction on ${market}: ${result ?? "alert"}`,
    );
  }

  function sell(instruction: StandingRecord): Outcome {
    const { id, conditionId, side, size, soldSize = 0 } = instruction;
    const { restSize, freeSize, wantedSize } = countRest(world, instruction);
    if (restSize > 0 && freeSize === 0) {
      const result =
        "A resting order offers these contracts, so nothing was sold. Cancel it, and they are sold if the price is still there.";
      return { isBlocked: true, result, soldSize };
    }
    const preview = previewSell(world, { conditionId, side, size: restSize });
    const sale = sendSell(world, preview, id);
    const filledSize = sale.filledSize ?? 0;
    const price = formatCents(sale.avgPriceCents ?? 0);
    if (sale.status === "rejected") {
      const reason = preview.blockers[0] ?? sale.message;
      const result =
        soldSize > 0 ? `Sold ${soldSize} of ${size} contracts, but not the rest: ${reason}` : sale.message;
      return { isBlocked: true, result };
    }
    if (filledSize < wantedSize) {
      return {
        isBlocked: false,
        result: `sold ${filledSize} of ${wantedSize} contracts at ${price}; it stays armed for the rest`,
        soldSize: dropFloatError(soldSize + filledSize),
      };
    }
    const amount = soldSize > 0 ? `the last ${filledSize}` : `${filledSize} of ${restSize}`;
    return { isBlocked: false, result: `sold ${amount} contracts at ${price}` };
  }

  function add(item: Partial<StandingItem>): string | null {
    const account = tradingAccount(world);
    const fault = findItemFault(world, account, item);
    if (fault) return fault;
    const { conditionId, title, side, kind, triggerCents, size } = item as StandingItem;
    const lastId = section.value.lastId + 1;
    const instruction: StandingRecord = {
      id: `standing-${lastId}`,
      account,
      conditionId,
      title: title ?? null,
      side: side === "no" ? "no" : "yes",
      kind,
      triggerCents,
      size: standingTraits[kind].sells ? size : null,
      armed: true,
      firedAt: null,
      note: null,
    };
    section.save({ lastId, instructions: [...section.value.instructions, instruction] });
    return null;
  }

  function arm(id: string, armed: boolean): string | null {
    const instruction = find(id);
    if (!instruction || instruction.firedAt) return "This instruction can't be armed any more.";
    const fault = armed ? findItemFault(world, instruction.account, instruction) : null;
    if (fault) return fault;
    change(id, { armed, note: null, soldSize: instruction.soldSize || undefined });
    return null;
  }

  function apply(request: Partial<StandingRequest>): string | null {
    if (request.action === "add") return add(request.item ?? {});
    if (request.action === "arm") return arm(String(request.id), request.armed === true);
    if (request.action === "cancel") {
      section.save({ instructions: section.value.instructions.filter(({ id }) => id !== request.id) });
    }
    return null;
  }

  /** Armed stops and take-profits for one side of a market. */
  function listGuards(account: AccountName, wanted: MarketSide): StandingRecord[] {
    return section.value.instructions.filter(
      (record) =>
        record.armed &&
        standingTraits[record.kind].sells &&
        record.account === account &&
        sideKey(record) === sideKey(wanted),
    );
  }

  world.upkeep(CHECK_EVERY_MS, watch);
  // A stop without contracts would raise a false alarm, or sell what the user buys there later.
  world.ledger.onFill((name, fill) => {
    if (fill.action !== "sell") return;
    if (world.ledger.account(name).holding(fill.conditionId, fill.side)) return;
    for (const instruction of listGuards(name, fill)) {
      if (isBuying(world, instruction)) continue;
      change(instruction.id, { armed: false, note: "These contracts have been sold." });
    }
  });

  return {
    /** Stops and take-profits that lack contracts to sell while another order offers `size` of them. */
    nameHeldBack(account: AccountName, wanted: MarketSide, size: number): string[] {
      return listGuards(account, wanted)
        .filter((record) => {
          const { restSize, freeSize } = countRest(world, record);
          return restSize > freeSize - size;
        })
        .map(nameInstruction);
    },
    /** What stops and take-profits that lack contracts do with those that are bought now. */
    explainSales(account: AccountName, wanted: MarketSide): string[] {
      const market = world.markets.find(wanted.conditionId);
      if (!market) return [];
      const { midCents } = world.markets.quote(market, wanted.side);
      return listGuards(account, wanted)
        .filter((record) => {
          const { unsoldSize, freeSize } = countRest(world, record);
          return unsoldSize > freeSize;
        })
        .map((record) => {
          const isReached = isTriggered(record.kind, record.triggerCents, midCents);
          const when = isReached ? "at once, as its price is reached" : "once its price is reached";
          return `Your ${nameInstruction(record)} waits for contracts: it sells these ${when}.`;
        });
    },
    answer(request: Partial<StandingRequest>): StandingInstructions {
      const error = apply(request);
      const instructions = section.value.instructions.map((record) => describe(world, record)).toReversed();
      return { instructions, error };
    },
  };
}

function nameInstruction({ kind, triggerCents }: StandingRecord): string {
  return `${standingKindLabels[kind].toLowerCase()} at ${formatCents(triggerCents)}`;
}

/** Why an armed instruction doesn't watch at the moment. */
function explainPause(world: World, instruction: StandingRecord): string | null {
  const { kind, account } = instruction;
  if (world.config.terminalOfflineMode) return "Paused: in offline mode no price is read.";
  if (!standingTraits[kind].sells) return null;
  if (account !== tradingAccount(world)) {
    return account === "wallet"
      ? "Paused: it guards contracts in your wallet and waits until the app is Live again."
      : "Paused: it guards paper contracts and waits until the app is in Paper again.";
  }
  if (account === "wallet" && !world.wallet.isConnected()) {
    return "Paused: no wallet is connected, so it can sell nothing.";
  }
  const { heldSize, awaitedSize } = countGuarded(world, account, instruction);
  return heldSize === 0 && awaitedSize > 0
    ? "Paused: you hold none of these contracts yet. It sells what you buy, once its price is reached."
    : null;
}

/** What keeps an instruction that watches from selling everything: no contract can be offered twice. */
function explainOffer(world: World, instruction: StandingRecord): string | null {
  if (!standingTraits[instruction.kind].sells) return null;
  const { restSize, freeSize } = countRest(world, instruction);
  if (freeSize >= restSize) return null;
  return freeSize === 0
    ? "Paused: a resting order offers these contracts. Cancel it to free them."
    : `Only ${freeSize} of these contracts can be sold now: a resting order offers the others.`;
}

/** Contracts that an instruction still has to sell, and how many of that side can be sold now. */
function countRest(world: World, instruction: StandingRecord) {
  const { account, conditionId, side, kind, size, soldSize = 0 } = instruction;
  const heldSize = world.ledger.account(account).holding(conditionId, side)?.size ?? 0;
  const unsoldSize = size === null ? heldSize : subtractContracts(size, soldSize);
  const restSize = Math.min(unsoldSize, heldSize);
  // Such an order fills while the price falls past both.
  const isFilling = kind === "stopLoss" && isBuying(world, instruction);
  return {
    unsoldSize,
    restSize,
    /** With those that are about to be there. */
    wantedSize: isFilling ? unsoldSize : restSize,
    freeSize: world.exchange.freeSize(account, conditionId, side),
  };
}

/**
 * Whether a resting order buys more of what an instruction guards. At a price at which it sells, the user buys again
 * for later.
 */
function isBuying({ exchange }: World, { account, kind, triggerCents, ...wanted }: StandingRecord): boolean {
  return exchange
    .working(account)
    .some(
      ({ action, priceCents, ...order }) =>
        action === "buy" &&
        sideKey(order) === sideKey(wanted) &&
        !isTriggered(kind, triggerCents, priceCents),
    );
}

/** Contracts that an instruction can sell now, or once the orders that buy them have filled. */
function countGuarded({ ledger, exchange }: World, account: ManualAccount, wanted: MarketSide) {
  const orders = exchange
    .working(account)
    .filter((order) => order.action === "buy" && sideKey(order) === sideKey(wanted));
  return {
    heldSize: ledger.account(account).holding(wanted.conditionId, wanted.side)?.size ?? 0,
    awaitedSize: orders.reduce((sum, order) => sum + unfilledSize(order), 0),
  };
}

function describe(world: World, record: StandingRecord): Complete<StandingInstruction> {
  const { account, soldSize, ...kept } = record;
  const instruction = { ...kept, paper: account === "paper" };
  if (!record.armed) return instruction;
  const progress = soldSize
    ? `Sold ${soldSize} of ${record.size} so far. The rest follows while the price is at the trigger or past it.`
    : null;
  return { ...instruction, note: explainPause(world, record) ?? explainOffer(world, record) ?? progress };
}

/** Why this can't be armed, in words for the user. */
function findItemFault(world: World, account: ManualAccount, item: Partial<StandingItem>): string | null {
  const { side = "yes", kind, triggerCents, size } = item;
  const conditionId = String(item.conditionId);
  const market = world.markets.find(conditionId);
  if (!market || !world.markets.isOpen(market)) {
    return "This market is closed, so no price can reach a trigger.";
  }
  if (!kind || !Object.hasOwn(standingTraits, kind)) return "Choose a stop loss, a take profit or an alert.";
  if (!isWithin(triggerCents, 1, 99)) return "The trigger must lie between 1¢ and 99¢.";
  if (!standingTraits[kind].sells) return null;
  if (!isWithin(size, 0.01, Number.MAX_SAFE_INTEGER)) return "Say how many contracts to close.";
  const { heldSize, awaitedSize } = countGuarded(world, account, { conditionId, side });
  const guardedSize = heldSize + awaitedSize;
  if (guardedSize === 0) return `You hold no ${side.toUpperCase()} here and no order of yours is buying any.`;
  // What is held can always be sold whole.
  return size < SMALLEST_ORDER && size < guardedSize
    ? `The smallest order is ${SMALLEST_ORDER} contracts, so fewer can't be sold.`
    : null;
}

function isWithin(value: unknown, low: number, high: number): value is number {
  return typeof value === "number" && value >= low && value <= high;
}
