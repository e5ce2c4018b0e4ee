/** One measured figure and the limit it has to keep. */
export interface BenchResult {
  name: string;
  value: number;
  limit: number;
  /** Whether the value must stay below or above its limit. */
  mustBe: "below" | "above";
  unit?: string;
}

export function atMost(name: string, value: number, limit: number, unit?: string): BenchResult {
  return { name, value, limit, mustBe: "below", unit };
}
