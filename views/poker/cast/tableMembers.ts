/** By seat, from the left of the table to its right. */
export const TABLE_MEMBERS = ["doubt", "panic", "greed", "fomo", "quant", "risk"] as const;

export type MemberId = (typeof TABLE_MEMBERS)[number];

/** The dealer talks too, but has neither a seat nor a vote. */
export type SpeakerId = MemberId | "dealer";

export function mapMembers<Value>(valueFor: (id: MemberId, seat: number) => Value): Record<MemberId, Value> {
  const entries = TABLE_MEMBERS.map((id, seat) => [id, valueFor(id, seat)]);
  return Object.fromEntries(entries) as Record<MemberId, Value>;
}
