/*
 * Keeps the crypto bets in one saved section and derives lists, sums and streaks from them. Bets
 * come in through add, which numbers them and moves old ones out, and change through replace,
 * which also books a new result into the lifetime sum. Each change saves a new array instead of
 * editing the old one, and the remembered views take that array as their argument. Settled bets
 * that leave the list live on in tallies per strategy, while the lifetime sum is stored on its own
 * and doesn't depend on the list.
 */
import type { AutoOffEvent } from "#model/engine/events";
import { groupBy } from "#model/values/groupBy";
import { tallyResults } from "../../bot/tallyResults";
import { addFigures, amountOf, roundCents, sumUsd } from "../../money/dollars";
import { dropOldest } from "../../world/dropOldest";
import { rememberLast } from "../../world/rememberLast";
import type { Shape } from "../../world/shape";
import type { World } from "../../world/world";
import { type CryptoBet, isHeld } from "./cryptoBet";
import type { Streak } from "./sizeBet";

/** Keeps the crypto engine's bets and adds them up. Sums leave out what was only simulated. */
interface BetStore {
  /** Oldest first. */
  list(): readonly CryptoBet[];
  /**
   * Everything not resolved yet, simulated bets included.
   */
  listOpen(): readonly CryptoBet[];
  /** Newest first. */
  listResolved(): readonly CryptoBet[];
  /** Bets that money was won or lost with, newest first. */
  listSettled(): readonly CryptoBet[];
  /** Of all settled bets, those that are no longer listed included. */
  tallyStrategies(): readonly StrategyTally[];
  /** Numbers the bets. */
  add(bets: Omit<CryptoBet, "id">[]): CryptoBet[];
  /** Adds bets of the past, oldest first. */
  importPast(bets: Omit<CryptoBet, "id">[]): void;
  replace(bet: CryptoBet): void;
  todayPnlUsd(): number;
  /** Also counts bets that are no longer listed. */
  lifetimePnlUsd(): number;
  /** What open bets, and those on their way, could still lose; one of them can be left out. */
  exposureUsd(exceptId?: number): number;
  /**
   * Above 0 for wins in a row, below 0 for losses, 0 without settled bets.
   */
  streak(): Streak;
  /** Returns the event once, when the result since the target was set has reached it. */
  takeReachedTarget(targetUsd: number): AutoOffEvent | null;
}

/** Settled bets of one strategy, added up. */
interface StrategyTally {
  strategy: string | null;
  figures: { wins: number; losses: number; pnlUsd: number; feesUsd: number };
}

/** Of the wallet, and of Paper. */
const KEPT_BETS = 800;

/**
 * A target of 0 means that no count is running.
 */
const noGoal = { targetUsd: 0, fromUsd: 0 };

const betShape: Shape = {
  createdAt: "date",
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
      bets: [] as readonly CryptoBet[],
      lastId: 0,
      lifetimePnlUsd: 0,
      /** Where the result stood when the take-profit was set to this target. */
      goal: noGoal,
      /** Settled bets that are no longer listed. */
      earlier: [] as readonly StrategyTally[],
    },
    { bets: [betShape], earlier: [{ figures: { "*": "number" } }] },
  );

  // Open bets stay, as they still have to be sold or settled. The last id, the lifetime sum and
  // the goal are left as they are, so the lifetime result still includes what was deleted.
  world.onDelete(() => {
    const { bets } = section.value;
    const open = store.listOpen();
    section.save({ bets: open, earlier: [] });
    return { crypto_bets: bets.length - open.length };
  });

  const openOf = rememberLast((bets: readonly CryptoBet[]) => bets.filter((bet) => !bet.resolved));
  const resolvedOf = rememberLast(sortResolved);
  const settledOf = rememberLast((bets: readonly CryptoBet[]) => resolvedOf(bets).filter(isSettled));
  // The first ten characters of the time are its date, so a result belongs to the day on which the
  // bet ended, not the day it was made.
  const resultsByDay = rememberLast((bets: readonly CryptoBet[]) => {
    const days = groupBy(settledOf(bets), ({ resolvedAt }) => resolvedAt?.slice(0, 10));
    return new Map([...days].map(([day, settled]) => [day, sumPnl(settled)]));
  });

  const store: BetStore = {
    list: () => section.value.bets,
    listOpen: () => openOf(section.value.bets),
    listSettled: () => settledOf(section.value.bets),
    listResolved: () => resolvedOf(section.value.bets),

    // add moves a dropped bet into `earlier` in the same save that takes it off the list, so no
    // bet is counted twice here.
    tallyStrategies: () => addBets(section.value.earlier, section.value.bets.filter(isSettled)),

    add(bets) {
      const { lastId } = section.value;
      // The last id is saved apart from the list, so ids aren't used again after their bets are
      // gone: after 41, two new bets get 42 and 43.
      const added = bets.map((bet, index) => ({ ...bet, id: lastId + index + 1 }));
      const today = world.nowIso().slice(0, 10);
      const { kept, dropped } = dropOldest([...section.value.bets, ...added], {
        ownerOf: ({ isSimulated }) => (isSimulated ? "paper" : "wallet"),
        length: KEPT_BETS,
        // Open bets must stay because replace looks for them in this list, and today's because
        // todayPnlUsd adds up listed bets only. A full time sorts after its bare date, so the
        // whole day is covered.
        isNeeded: ({ resolvedAt }) => resolvedAt === null || resolvedAt >= today,
      });
      section.save({
        lastId: lastId + bets.length,
        bets: kept,
        earlier: addBets(section.value.earlier, dropped.filter(isSettled)),
      });
      return added;
    },

    importPast(bets) {
      // This sets the lifetime sum to the result of the imported bets instead of adding to it, so
      // it belongs before any other result is booked.
      section.save({ lifetimePnlUsd: sumPnl(store.add(bets).filter(isSettled)) });
    },

    replace(next) {
      const old = section.value.bets.find(({ id }) => id === next.id);
      // A result is booked once, at the step from open to resolved. Replacing a bet that is
      // already resolved leaves the lifetime sum alone.
      const isNewResult = next.resolved && !old?.resolved && !next.isSimulated;
      section.save({
        bets: section.value.bets.map((bet) => (bet === old ? next : bet)),
        lifetimePnlUsd: roundCents(section.value.lifetimePnlUsd + (isNewResult ? (next.pnlUsd ?? 0) : 0)),
      });
    },

    todayPnlUsd: () => resultsByDay(section.value.bets).get(world.nowIso().slice(0, 10)) ?? 0,
    lifetimePnlUsd: () => section.value.lifetimePnlUsd,
    exposureUsd(exceptId) {
      const real = store.listOpen().filter(({ isSimulated, id }) => !isSimulated && id !== exceptId);
      // Held contracts can lose what they cost. A bet not bought yet counts at its full target and
      // limit: 20 contracts at 45 cents make $9.
      const riskOf = (bet: CryptoBet) =>
        isHeld(bet) ? bet.costUsd : amountOf(bet.targetContracts, bet.entryLimitCents ?? 0);
      return sumUsd(real, riskOf);
    },

    streak() {
      const settled = store.listSettled();
      const isWon = settled[0]?.outcomeCorrect === 1;
      // Finds the newest bet that ended the other way. Win, win, loss gives 2, and loss, win gives
      // -1; if all ended alike, the streak is the whole list.
      const turn = settled.findIndex(({ outcomeCorrect }) => (outcomeCorrect === 1) !== isWon);
      const length = turn < 0 ? settled.length : turn;
      return isWon ? length : -length;
    },

    takeReachedTarget(target) {
      const { goal, lifetimePnlUsd } = section.value;
      // A changed target starts a new count from the present result. The goal is read again below
      // because this line may just have replaced it.
      if (goal.targetUsd !== target) section.save({ goal: { targetUsd: target, fromUsd: lifetimePnlUsd } });
      // With a target of 50 set when the lifetime result was 120, the event comes at 170.
      const gained = roundCents(lifetimePnlUsd - section.value.goal.fromUsd);
      if (target <= 0 || gained < target) return null;
      // Clearing the goal prevents a second event for the same gain. If the same target is asked
      // for again, the count restarts from the result at that time.
      section.save({ goal: noGoal });
      return { gained, target };
    },
  };
  return store;
}

function sortResolved(bets: readonly CryptoBet[]): readonly CryptoBet[] {
  // The filter makes a new array, so sorting it leaves the stored order untouched.
  return bets
    .filter((bet) => bet.resolved)
    .sort((a, b) => (b.resolvedAt ?? "").localeCompare(a.resolvedAt ?? ""));
}

/**
 * The day's sums, the streak and the strategy tallies pass through this test, which keeps
 * simulated bets out of them.
 */
function isSettled({ status, isSimulated }: CryptoBet): boolean {
  return status === "settled" && !isSimulated;
}

function addBets(tallies: readonly StrategyTally[], settled: readonly CryptoBet[]): readonly StrategyTally[] {
  if (settled.length === 0) return tallies;
  const groups = groupBy(settled, ({ strategy }) => strategy);
  // Strategies without new bets keep their tally as it is. Bets with no strategy form a group of
  // their own under null.
  const untouched = tallies.filter(({ strategy }) => !groups.has(strategy));
  const touched = [...groups].map(([strategy, bets]) => {
    const figures = { ...tallyResults(bets), feesUsd: sumUsd(bets, ({ feeUsd }) => feeUsd) };
    const earlier = tallies.find((tally) => tally.strategy === strategy)?.figures;
    return { strategy, figures: earlier ? addFigures(figures, earlier) : figures };
  });
  return [...untouched, ...touched];
}

function sumPnl(bets: readonly { pnlUsd: number | null }[]): number {
  return sumUsd(bets, ({ pnlUsd }) => pnlUsd);
}
