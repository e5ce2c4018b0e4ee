import { dropFloatError } from "../values/dropFloatError";
import type { WorkingOrder } from "./terminalOrders";

/** Contracts of a resting order that haven't filled; null when the engine doesn't say. */
export function readRemainingSize({ remainingSize, size, filledSize }: WorkingOrder): number | null {
  return remainingSize ?? (typeof size === "number" ? dropFloatError(size - (filledSize ?? 0)) : null);
}
