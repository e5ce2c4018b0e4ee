export type VerdictTone = "good" | "warn" | "bad";

/** What the agents' forecasts and paper trades say about them. */
export interface RecordVerdict {
  headline: string;
  /** The user must acknowledge it before real money is at stake. */
  needsAck: boolean;
  tone: VerdictTone;
}
