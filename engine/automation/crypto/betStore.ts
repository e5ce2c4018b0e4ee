import type { AutoOffEvent } from "#model/engine/events";
import { amountOf, roundCents, sumUsd } from "../../money/dollars";
import type { Shape } from "../../world/shape";
import type { World } from "../../world/world";
import { type CryptoBet, isHeld } from "./cryptoBet";
import type { Streak } from "./sizeBet";

/** Keeps the crypto engine's bets and adds them up. Sums leave out what was only simulated. */
interface BetStore {
  /** Oldest first. */
  list(): readonly CryptoBet[];
  listOpen(): CryptoBet[];
  /** Newest first. */
  listResolved(): CryptoBet[];
  /** Bets that money was won or lost with, newest first. */
  listSettled(): CryptoBet[];
  /** Numbers the bets. */
  add(bets: Omit<CryptoBet, "id">[]): CryptoBet[];
  /** Adds bets of the past, oldest first. */
  importPast(bets: Omit<CryptoBet, "id">[]): void;
  replace(bet: CryptoBet): void;
  todayPnlUsd(): number;
  /** Also counts bets that are no longer listed. */
  lifetimePnlUsd(): number;
  /** What open bets, and those on their way, could still lose. */
  exposureUsd(): number;
  streak(): Streak;
  /** Returns the event once, when the result since the target was set has reached it. */
  takeReachedTarget(targetUsd: number): AutoOffEvent | null;
}

const KEPT_BETS = 1000;

const betShape: Shape = {
  createdAt: "string",
  asset: "string",
  side: "string",
  conditionId: "string",
  status: "string",
  filledContracts: "number",
};

export function createBetStore(world: World): BetStore {
  const section = world.saved.section(
    "crypto",
    {
      bets: [] as CryptoBet[],
      lastId: 0,
      lifetimePnlUsd: 0,
      /** Where the result stood when the take-profit was set to this target. */
      goal: { targetUsd: 0, fromUsd: 0 },
    },
    { bets: [betShape] },
  );

  world.onDelete((scope) => {
    const { bets, lifetimePnlUsd } = section.value;
    const open = store.listOpen();
    section.save({ bets: open, lifetimePnlUsd: scope === "everything" ? 0 : lifetimePnlUsd });
    return { crypto_bets: bets.length - open.length };
  });

  const store: BetStore = {
    list: () => section.value.bets,
    listOpen: () => section.value.bets.filter((bet) => !bet.resolved),
    listSettled: () => store.listResolved().filter(isSettled),
    listResolved: () =>
      section.value.bets
        .filter((bet) => bet.resolved)
        .sort((a, b) => (b.resolvedAt ?? "").localeCompare(a.resolvedAt ?? "")),

    add(bets) {
      const { lastId } = section.value;
      const added = bets.map((bet, index) => ({ ...bet, id: lastId + index + 1 }));
      section.save({
        lastId: lastId + bets.length,
        bets: [...section.value.bets, ...added].slice(-KEPT_BETS),
      });
      return added;
    },

    importPast(bets) {
      section.save({ lifetimePnlUsd: sumPnl(store.add(bets).filter(isSettled)) });
    },

    replace(next) {
      const old = section.value.bets.find(({ id }) => id === next.id);
      const isNewResult = next.resolved && !old?.resolved && !next.isSimulated;
      section.save({
        bets: section.value.bets.map((bet) => (bet === old ? next : bet)),
        lifetimePnlUsd: roundCents(section.value.lifetimePnlUsd + (isNewResult ? (next.pnlUsd ?? 0) : 0)),
      });
    },

    todayPnlUsd() {
      const today = world.nowIso().slice(0, 10);
      return sumPnl(store.listSettled().filter(({ resolvedAt }) => resolvedAt?.startsWith(today)));
    },
    lifetimePnlUsd: () => section.value.lifetimePnlUsd,
    exposureUsd() {
      const real = store.listOpen().filter((bet) => !bet.isSimulated);
      const riskOf = (bet: CryptoBet) =>
        isHeld(bet) ? bet.costUsd : amountOf(bet.targetContracts, bet.entryLimitCents ?? 0);
      return sumUsd(real, riskOf);
    },

    streak() {
      const settled = store.listSettled();
      const isWon = settled[0]?.outcomeCorrect === 1;
      const turn = settled.findIndex(({ outcomeCorrect }) => (outcomeCorrect === 1) !== isWon);
      const length = turn < 0 ? settled.length : turn;
      return isWon ? length : -length;
    },

    takeReachedTarget(target) {
      const { goal, lifetimePnlUsd } = section.value;
      if (goal.targetUsd !== target) section.save({ goal: { targetUsd: target, fromUsd: lifetimePnlUsd } });
      const gained = roundCents(lifetimePnlUsd - section.value.goal.fromUsd);
      if (target <= 0 || gained < target) return null;
      section.save({ goal: { targetUsd: 0, fromUsd: 0 } });
      return { gained, target };
    },
  };
  return store;
}

function isSettled({ status, isSimulated }: CryptoBet): boolean {
  return status === "settled" && !isSimulated;
}

function sumPnl(bets: readonly { pnlUsd: number | null }[]): number {
  return sumUsd(bets, ({ pnlUsd }) => pnlUsd);
}
