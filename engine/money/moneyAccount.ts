/*
 * Keeps an account as a stored record with a list of fills, and works out cash, positions and
 * results by playing those fills in order through an AccountState. Reads of the present use
 * current(), which reuses the played state; writes go through store(), which throws it away. When
 * the list grows long, closed positions leave it and live on as sums and as figures per midnight.
 * Past moments are replayed from the fills, or read between those midnights where fills are gone.
 */
import { DAY_MS, lastMidnight } from "../world/time";
import { AccountState } from "./accountState";
import { addFigures, amountOf, roundCents, sumUsd } from "./dollars";
import type {
  AccountFigures,
  AccountName,
  ClosedHolding,
  EarlierSides,
  Fill,
  LedgerDeps,
  MoneyAccount,
  NewFill,
} from "./ledger";
import { findSide, sideKey } from "./sideKey";

/** Everything else about an account follows from these. */
export interface StoredAccount {
  /** What was put in so far. */
  depositedUsd: number;
  /** Result and fees of closed positions whose fills were dropped. */
  earlierPnlUsd: number;
  earlierFeesUsd: number;
  fills: readonly Fill[];
  /** Numbers the fills. */
  lastFill: number;
  /** More about those closed positions. */
  earlier: EarlierFigures;
  /** One for each midnight (UTC) that the fills no longer reach back to. */
  days: readonly DayFigures[];
  /** Realised, and forgotten at the user's wish. */
  forgottenPnlUsd: number;
}

interface EarlierFigures extends Pick<EarlierSides, "won" | "lost" | "closedOut" | "settledUsd"> {
  volumeUsd: number;
}

/** The total is kept without what was put in. */
interface DayFigures extends AccountFigures {
  at: number;
}

interface AccountDeps extends Omit<LedgerDeps, "saved"> {
  load(): StoredAccount | undefined;
  store(record: StoredAccount): void;
  announce(fill: Fill): void;
}

/** Beyond this many fills, days of closed positions are added up. */
const KEPT_FILLS = 1500;

export function openMoneyAccount(name: AccountName, deps: AccountDeps): MoneyAccount {
  const { markets, now } = deps;
  let state: AccountState | null = null;

  // Defaults lie beneath what was loaded: an account without a record starts with its bankroll,
  // and a field absent from the record gets its starting value.
  const record = (): StoredAccount => ({ ...startAccount(deps.bankrollUsd(name)), ...deps.load() });

  function store(next: StoredAccount): void {
    deps.store(next);
    state = null;
  }

  // Dropped positions still count in the cash: with 1000 put in and 50 earned by them, the replay
  // starts at 1050.
  const openState = ({ depositedUsd, earlierPnlUsd }: StoredAccount) =>
    new AccountState(markets, roundCents(depositedUsd + earlierPnlUsd));

  /** Plays the fills only when something but the newest of them has changed. */
  function current(): AccountState {
    // Without a stored record the opening cash comes from the bankroll, which may change between
    // calls, so the state is built anew.
    if (!state || !deps.load()) {
      state = openState(record());
      for (const fill of record().fills) state.play(fill);
    }
    // Time alone can close a position, so this runs on each read, also when the state is reused.
    state.settleUntil(now());
    return state;
  }

  /**
   * The account without the positions that closed before this moment. They go whole, with all their fills, and
   * leave their result behind, so that the rest still adds up.
   */
  function withoutClosed(before: number): StoredAccount {
    const old = record();
    const closed = current().closed.filter((holding) => holding.closedAt < before);
    // Of each side of a market, as many of the oldest fills as its closed positions had.
    const leaving = new Map<string, number>();
    for (const holding of closed) {
      leaving.set(sideKey(holding), (leaving.get(sideKey(holding)) ?? 0) + holding.fillCount);
    }
    let volumeUsd = 0;
    // Relies on fills being stored oldest first. With a count of 3 and five fills of one side, the
    // first three see 3, 2, 1 and go; the other two see 0 and -1 and stay.
    const fills = old.fills.filter((fill) => {
      const count = leaving.get(sideKey(fill)) ?? 0;
      leaving.set(sideKey(fill), count - 1);
      if (count > 0) volumeUsd += fill.amountUsd;
      return count <= 0;
    });
    return {
      ...old,
      fills,
      earlierPnlUsd: roundCents(old.earlierPnlUsd + sumUsd(closed, ({ pnlUsd }) => pnlUsd)),
      earlierFeesUsd: roundCents(old.earlierFeesUsd + sumUsd(closed, ({ feesUsd }) => feesUsd)),
      earlier: addFigures(old.earlier, { ...countSides(closed), volumeUsd }),
    };
  }

  /** Keeps the list of fills short. What is open, of today or of yesterday stays in it. */
  function addUpOldDays(): void {
    const { fills, days, depositedUsd } = record();
    // The fill at index 1500 / 4 = 375 sets how far to go. Its whole day is added up, and at least
    // one day more than before.
    const oldest = fills[KEPT_FILLS / 4];
    if (fills.length < KEPT_FILLS || !oldest) return;
    const from = lastMidnight(days.at(-1)?.at ?? fills[0]?.at ?? 0);
    const wanted = Math.max(from, lastMidnight(oldest.at)) + DAY_MS;
    // Never past the start of yesterday, even if that leaves the list above its limit.
    const until = Math.min(wanted, lastMidnight(now()) - DAY_MS);
    const midnights: number[] = [];
    for (let at = from + DAY_MS; at <= until; at += DAY_MS) midnights.push(at);
    if (midnights.length === 0) return;
    // Must be read before store() drops the fills. Totals are kept less the deposits, so a later
    // deposit lifts the whole curve: 1480 with 1500 put in is saved as -20.
    const atMidnights = account.figuresAt(midnights).map((figures, index) => ({
      ...figures,
      at: midnights[index] ?? 0,
      totalUsd: roundCents(figures.totalUsd - depositedUsd),
    }));
    store({ ...withoutClosed(until), days: [...days, ...atMidnights] });
  }

  const account: MoneyAccount = {
    name,
    cashUsd: () => current().cashUsd,
    holdings: () => current().holdings(),
    holding: (conditionId, side) => findSide(current().holdings(), { conditionId, side }) ?? null,
    fills: () => record().fills.toReversed(),
    closed: () => current().closed.toReversed(),

    totals() {
      const { depositedUsd, earlierPnlUsd, earlierFeesUsd } = record();
      const played = current();
      const positionsUsd = played.positionsUsd(now());
      const openCostUsd = sumUsd(account.holdings(), ({ costUsd }) => costUsd);
      return {
        cashUsd: played.cashUsd,
        positionsUsd,
        totalUsd: roundCents(played.cashUsd + positionsUsd),
        openCostUsd,
        unrealizedUsd: roundCents(positionsUsd - openCostUsd),
        realizedUsd: roundCents(earlierPnlUsd + played.realizedUsd),
        feesUsd: roundCents(earlierFeesUsd + played.feesUsd),
        depositedUsd,
      };
    },

    earlierSides() {
      const { earlier, earlierPnlUsd: pnlUsd, earlierFeesUsd: feesUsd } = record();
      return { ...earlier, pnlUsd, feesUsd };
    },
    lifetimePnlUsd: () => roundCents(record().forgottenPnlUsd + account.totals().realizedUsd),

    // Moments must ascend: the fills are played forward once, and `next` carries on from one
    // moment to the following one. Positions closed before the first replayed moment enter as
    // sums, which saves playing their fills.
    figuresAt(moments) {
      const { days, depositedUsd } = record();
      const knownFrom = days.at(-1)?.at ?? 0;
      const rest = withoutClosed(Math.max(moments[0] ?? now(), knownFrom));
      const past = openState(rest);
      let { volumeUsd } = rest.earlier;
      let next = 0;
      return moments.map((moment) => {
        if (moment < knownFrom) return interpolateFigures(days, moment, depositedUsd);
        for (let fill = rest.fills[next]; fill && fill.at <= moment; fill = rest.fills[next]) {
          past.play(fill);
          volumeUsd += fill.amountUsd;
          next += 1;
        }
        past.settleUntil(moment);
        return {
          totalUsd: roundCents(past.cashUsd + past.positionsUsd(moment)),
          realizedUsd: roundCents(rest.earlierPnlUsd + past.realizedUsd),
          feesUsd: roundCents(rest.earlierFeesUsd + past.feesUsd),
          volumeUsd: roundCents(volumeUsd),
        };
      });
    },
    totalsAt: (moments) => account.figuresAt(moments).map(({ totalUsd }) => totalUsd),

    record(order) {
      const old = record();
      const id = old.lastFill + 1;
      const fill: Fill = { ...writeFill(name, id, order), at: now() };
      const played = current();
      refuseImpossible(fill, played);
      // Nothing is saved before the check has passed, so a refused trade leaves the account as it
      // was. store() clears the state, which is why the played one is put back below with just the
      // new fill added.
      store({ ...old, fills: [...old.fills, fill], lastFill: id });
      played.play(fill);
      state = played;
      addUpOldDays();
      deps.announce(fill);
      return fill;
    },

    importPast(orders) {
      const old = record();
      const imported = orders.map((order, index) => writeFill(name, old.lastFill + index + 1, order));
      // A replay goes by list order, so imported fills are sorted in by time; at equal times the
      // existing ones stay first.
      const fills = [...old.fills, ...imported].sort((a, b) => a.at - b.at);
      store({ ...old, fills, lastFill: old.lastFill + imported.length });
    },

    deposit(amountUsd) {
      const old = record();
      store({ ...old, depositedUsd: roundCents(old.depositedUsd + amountUsd) });
    },

    reset() {
      const { fills, lastFill } = record();
      // The numbering goes on, so that the id of a removed fill isn't given out again.
      store({ ...startAccount(deps.bankrollUsd(name)), lastFill });
      return fills.length;
    },

    forgetClosed() {
      const old = record();
      const rest = withoutClosed(Number.POSITIVE_INFINITY);
      // Earlier results become deposit: 1000 put in and 50 earned turn into 1050, and 50 moves to
      // forgottenPnlUsd. Cash and lifetime result stay the same, while the list of midnights
      // starts empty.
      store({
        ...startAccount(roundCents(rest.depositedUsd + rest.earlierPnlUsd)),
        fills: rest.fills,
        lastFill: rest.lastFill,
        forgottenPnlUsd: roundCents(old.forgottenPnlUsd + rest.earlierPnlUsd),
      });
      return old.fills.length - rest.fills.length;
    },
  };
  return account;
}

/** Somewhere between two midnights, as if everything had come about evenly. */
function interpolateFigures(
  days: readonly DayFigures[],
  moment: number,
  depositedUsd: number,
): AccountFigures {
  const next = days.findIndex(({ at }) => at > moment);
  const [before, after] = [days[next - 1], days[next]];
  const read = (figure: keyof AccountFigures) => {
    // Before the first kept midnight there is no earlier neighbour; the figures then read 0, which
    // leaves the deposit as the total.
    if (!before || !after) return 0;
    // From 10 at one midnight to 30 at the next, 06:00 is a share of 0.25 and reads 15.
    const share = (moment - before.at) / (after.at - before.at);
    return roundCents(before[figure] + (after[figure] - before[figure]) * share);
  };
  return {
    totalUsd: roundCents(depositedUsd + read("totalUsd")),
    realizedUsd: read("realizedUsd"),
    feesUsd: read("feesUsd"),
    volumeUsd: read("volumeUsd"),
  };
}

function countSides(closed: readonly ClosedHolding[]): Omit<EarlierFigures, "volumeUsd"> {
  const count = (wanted: ClosedHolding["outcome"]) =>
    closed.filter(({ outcome }) => outcome === wanted).length;
  // For settledUsd, 20 contracts bought at 40¢ make +12 when won, since each pays a dollar, and -8
  // when lost.
  return {
    won: count("won"),
    lost: count("lost"),
    closedOut: count("sold"),
    settledUsd: sumUsd(
      closed,
      ({ outcome, size, avgCostCents }) => (outcome === "won" ? size : 0) - amountOf(size, avgCostCents),
    ),
  };
}

function startAccount(cashUsd: number): StoredAccount {
  return {
    depositedUsd: cashUsd,
    earlierPnlUsd: 0,
    earlierFeesUsd: 0,
    earlier: { won: 0, lost: 0, closedOut: 0, settledUsd: 0, volumeUsd: 0 },
    days: [],
    fills: [],
    lastFill: 0,
    forgottenPnlUsd: 0,
  };
}

function writeFill<Order extends NewFill>(account: AccountName, id: number, order: Order) {
  return { ...order, id: `${account}-${id}`, amountUsd: amountOf(order.size, order.priceCents) };
}

function refuseImpossible(fill: Fill, account: AccountState): void {
  if (fill.action === "buy" && fill.amountUsd + fill.feeUsd > account.cashUsd) {
    throw new Error("There is not enough cash for that trade.");
  }
  const heldSize = findSide(account.holdings(), fill)?.size ?? 0;
  // Sums of fractional sizes can fall short by a hair, which must not block the sale of a whole
  // holding.
  if (fill.action === "sell" && fill.size > heldSize + 1e-6) {
    throw new Error("There are not that many contracts to sell.");
  }
}
