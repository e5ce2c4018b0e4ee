/** Amounts are exact to the cent wherever they are stored or added up. */
export function roundCents(usd: number): number {
  return Math.round((usd + Number.EPSILON) * 100) / 100;
}

/** The amounts that `read` finds, added up; an unknown one counts as nothing. */
export function sumUsd<Item>(items: readonly Item[], read: (item: Item) => number | null): number {
  return roundCents(items.reduce((sum, item) => sum + (read(item) ?? 0), 0));
}

/** Counts and amounts of two records, added field by field. */
export function addFigures<Figures extends Record<keyof Figures, number>>(a: Figures, b: Figures): Figures {
  const keys = Object.keys(a) as (keyof Figures)[];
  return Object.fromEntries(keys.map((key) => [key, roundCents(a[key] + b[key])])) as Figures;
}

/** With four digits, so that the loss of a few cents doesn't read as none; 0 where there is no whole. */
export function percentOf(part: number, whole: number): number {
  return whole === 0 ? 0 : Math.round((part / whole) * 1_000_000) / 10_000;
}

/** What lies between two shares of an amount, rounded so that all parts together make the whole. */
export function partOf(amountUsd: number, fromShare: number, toShare: number): number {
  return roundCents(roundCents(amountUsd * toShare) - roundCents(amountUsd * fromShare));
}

/** What contracts cost at a price in cents. */
export function amountOf(size: number, priceCents: number): number {
  return roundCents((size * priceCents) / 100);
}

/** Highest where the outcome is most open, as exchanges charge it. */
const FEE_RATE = 0.03;

/** What can be paid for contracts when their fee has to come out of the same dollars. */
export function lessHighestFee(usd: number): number {
  return usd / (1 + FEE_RATE);
}

/** The largest order that this much cash covers up to its limit, with the fee. */
export function countAffordable(cashUsd: number, limitCents: number): number {
  return Math.floor((lessHighestFee(cashUsd) * 100) / limitCents);
}

/** The fee for taking somebody's quote; a resting order that gets filled pays none. */
export function takerFeeUsd(size: number, priceCents: number): number {
  const price = priceCents / 100;
  return roundCents(size * FEE_RATE * price * (1 - price));
}
