/*
 * Checks the text, kind and duration of the toast for each sort of order update, and that an
 * update without a message gives none.
 */
import { expect, it } from "vitest";
import { agentOrderToast } from "./agentOrderToast";

const bought = { message: "Bought 10 YES." };

// The first row shows that an approvalId outranks the mode, even "paper". In the last, the
// case-sensitive pattern passes over "alive", and its word boundaries keep the LIVE inside
// DELIVERED from turning the toast into a warning.
it.each([
  [
    { ...bought, mode: "paper", approvalId: 7 },
    "AI agent wants a LIVE order — Bought 10 YES. Approve or reject it on AI Agents.",
    "warn",
    15_000,
  ],
  [
    { ...bought, mode: "live", status: "blocked" },
    "AI agent LIVE order refused — Bought 10 YES.",
    "warn",
    8000,
  ],
  [
    { ...bought, mode: " Live", status: "unknown" },
    "AI agent LIVE order — outcome UNKNOWN, check Polymarket — Bought 10 YES.",
    "warn",
    15_000,
  ],
  [
    { ...bought, mode: "live", status: "filled" },
    "AI agent LIVE order filled — Bought 10 YES.",
    "warn",
    8000,
  ],
  [{ ...bought, mode: "live", status: "resting" }, "AI agent — Bought 10 YES.", "warn", 8000],
  [{ ...bought, mode: "paper" }, "AI agent — Bought 10 YES.", "info", 8000],
  [{ message: "Went LIVE", mode: "paper" }, "AI agent — Went LIVE", "warn", 8000],
  [{ message: "Agents ENABLED", mode: "action" }, "AI agent — Agents ENABLED", "warn", 8000],
  [{ message: "Stays alive, DELIVERED" }, "AI agent — Stays alive, DELIVERED", "info", 8000],
])("%j is told as %j", (update, text, kind, durationMs) => {
  expect(agentOrderToast(update)).toMatchObject({ text, kind, durationMs });
});

it("has nothing to tell of an empty update", () => {
  // The approvalId alone would choose the approval toast, but the missing message is checked
  // before it.
  expect(agentOrderToast({ mode: "live", approvalId: 7 })).toBeNull();
});
