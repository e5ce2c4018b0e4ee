import { AccountState } from "./accountState";
import { amountOf, roundCents, sumUsd } from "./dollars";
import type { AccountName, Fill, LedgerDeps, MoneyAccount, NewFill } from "./ledger";
import { findSide, sideKey } from "./sideKey";

/** Everything else about an account follows from these. */
export interface StoredAccount {
  /** What was put in so far. */
  depositedUsd: number;
  /** Result and fees of closed positions whose fills were dropped. */
  earlierPnlUsd: number;
  earlierFeesUsd: number;
  fills: Fill[];
  /** Numbers the fills. */
  lastFill: number;
}

interface AccountDeps extends Omit<LedgerDeps, "saved"> {
  load(): StoredAccount | undefined;
  store(record: StoredAccount): void;
  announce(fill: Fill): void;
}

/** Beyond this many fills the oldest closed positions are folded into their result. */
const KEPT_FILLS = 8000;

export function openMoneyAccount(name: AccountName, deps: AccountDeps): MoneyAccount {
  const { markets, now } = deps;
  let state: AccountState | null = null;

  function record(): StoredAccount {
    return deps.load() ?? startAccount(deps.bankrollUsd(name));
  }

  function store(next: StoredAccount): void {
    deps.store(next);
    state = null;
  }

  const openState = ({ depositedUsd, earlierPnlUsd }: StoredAccount) =>
    new AccountState(markets, roundCents(depositedUsd + earlierPnlUsd));

  /** Plays the fills only when something but the newest of them has changed. */
  function current(): AccountState {
    if (!state || !deps.load()) {
      state = openState(record());
      for (const fill of record().fills) state.play(fill);
    }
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
    return {
      ...old,
      fills: old.fills.filter((fill) => {
        const count = leaving.get(sideKey(fill)) ?? 0;
        leaving.set(sideKey(fill), count - 1);
        return count <= 0;
      }),
      earlierPnlUsd: roundCents(closed.reduce((sum, { pnlUsd }) => sum + pnlUsd, old.earlierPnlUsd)),
      earlierFeesUsd: roundCents(closed.reduce((sum, { feesUsd }) => sum + feesUsd, old.earlierFeesUsd)),
    };
  }

  return {
    name,
    cashUsd: () => current().cashUsd,
    holdings: () => current().holdings(),
    holding: (conditionId, side) => findSide(current().holdings(), { conditionId, side }) ?? null,
    fills: () => record().fills.toReversed(),
    closed: () => current().closed.toReversed(),

    totals() {
      const { depositedUsd, earlierPnlUsd, earlierFeesUsd } = record();
      const account = current();
      const positionsUsd = account.positionsUsd(now());
      const openCostUsd = sumUsd(account.holdings(), ({ costUsd }) => costUsd);
      return {
        cashUsd: account.cashUsd,
        positionsUsd,
        totalUsd: roundCents(account.cashUsd + positionsUsd),
        openCostUsd,
        unrealizedUsd: roundCents(positionsUsd - openCostUsd),
        realizedUsd: roundCents(earlierPnlUsd + account.realizedUsd),
        feesUsd: roundCents(earlierFeesUsd + account.feesUsd),
        depositedUsd,
      };
    },

    realizedSince(moment) {
      const past = openState(record());
      for (const fill of record().fills) if (fill.at <= moment) past.play(fill);
      past.settleUntil(moment);
      return roundCents(current().realizedUsd - past.realizedUsd);
    },

    totalsAt(moments) {
      const account = withoutClosed(moments[0] ?? now());
      const past = openState(account);
      let next = 0;
      return moments.map((moment) => {
        for (let fill = account.fills[next]; fill && fill.at <= moment; fill = account.fills[next]) {
          past.play(fill);
          next += 1;
        }
        past.settleUntil(moment);
        return roundCents(past.cashUsd + past.positionsUsd(moment));
      });
    },

    record(order) {
      const old = record();
      const id = old.lastFill + 1;
      const fill: Fill = { ...writeFill(name, id, order), at: now() };
      const account = current();
      refuseImpossible(fill, account);
      store({ ...old, fills: [...old.fills, fill], lastFill: id });
      account.play(fill);
      state = account;
      if (old.fills.length >= KEPT_FILLS) store(withoutClosed(old.fills[KEPT_FILLS / 4]?.at ?? 0));
      deps.announce(fill);
      return fill;
    },

    importPast(orders) {
      const old = record();
      const imported = orders.map((order, index) => writeFill(name, old.lastFill + index + 1, order));
      const fills = [...old.fills, ...imported].sort((a, b) => a.at - b.at);
      store({ ...old, fills, lastFill: old.lastFill + imported.length });
    },

    deposit(amountUsd) {
      const old = record();
      store({ ...old, depositedUsd: roundCents(old.depositedUsd + amountUsd) });
    },

    reset() {
      const { fills, lastFill } = record();
      store({ ...startAccount(deps.bankrollUsd(name)), lastFill });
      return fills.length;
    },

    forgetClosed() {
      const old = record();
      const rest = withoutClosed(Number.POSITIVE_INFINITY);
      store({
        ...rest,
        depositedUsd: roundCents(rest.depositedUsd + rest.earlierPnlUsd),
        earlierPnlUsd: 0,
        earlierFeesUsd: 0,
      });
      return old.fills.length - rest.fills.length;
    },
  };
}

function startAccount(cashUsd: number): StoredAccount {
  return { depositedUsd: cashUsd, earlierPnlUsd: 0, earlierFeesUsd: 0, fills: [], lastFill: 0 };
}

function writeFill<Order extends NewFill>(account: AccountName, id: number, order: Order) {
  return { ...order, id: `${account}-${id}`, amountUsd: amountOf(order.size, order.priceCents) };
}

function refuseImpossible(fill: Fill, account: AccountState): void {
  if (fill.action === "buy" && fill.amountUsd + fill.feeUsd > account.cashUsd) {
    throw new Error("There is not enough cash for that trade.");
  }
  const heldSize = findSide(account.holdings(), fill)?.size ?? 0;
  if (fill.action === "sell" && fill.size > heldSize + 1e-6) {
    throw new Error("There are not that many contracts to sell.");
  }
}
