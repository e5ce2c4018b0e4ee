/** One measured figure and the limit it has to keep. */
export interface BenchResult {
  name: string;
  value: number;
  limit: number;
  /** Whether the figure has to stay below its limit or above it. */
  keeps: "below" | "above";
  unit?: string;
}
