import type { OrderLogEntry } from "#model/engine/terminalPortfolio";

/** Why an order ended as it did, where there is something to say. */
export function explainStatus({
  status,
  error,
}: Pick<OrderLogEntry, "status" | "error">): string | undefined {
  if (status !== "rejected") return error || undefined;
  const reason = error ? ` (${error})` : "";
  return `Polymarket refused this order — nothing was placed and nothing filled.${reason}`;
}
