import { expect, it } from "vitest";
import type { AgentPaperAccount, AgentPaperPortfolio } from "../engine/mcp";
import { hasPaperActivity, paperAgentPnl } from "./paperAccount";

const position = { unrealizedPnlUsd: null };
const accountWith = (portfolio: Partial<AgentPaperPortfolio>, filledSize = 0): AgentPaperAccount => ({
  portfolio: { realizedPnlUsd: 0, positions: [], ...portfolio },
  orders: { orders: [{ filledSize }] },
});

it.each([
  [
    "realised and open",
    accountWith({ realizedPnlUsd: 3, totalUnrealizedPnlUsd: -1, positions: [position] }),
    2,
  ],
  ["nothing open", accountWith({ realizedPnlUsd: 3 }), 3],
  ["a position without a price", accountWith({ realizedPnlUsd: 3, positions: [position] }), null],
  ["no portfolio", { portfolio: null, orders: null }, null],
  ["no account", null, null],
])("P&L of %s", (_, account, pnlUsd) => {
  expect(paperAgentPnl(account)).toBe(pnlUsd);
});

it.each([
  ["a position", accountWith({ positions: [position] }), true],
  ["a fill", accountWith({}, 2), true],
  ["a result", accountWith({ realizedPnlUsd: -0.01 }), true],
  ["a rounding error", accountWith({ realizedPnlUsd: 1e-10 }), false],
  ["no portfolio", { portfolio: null, orders: null }, false],
])("activity: %s", (_, account, isActive) => {
  expect(hasPaperActivity(account)).toBe(isActive);
});
