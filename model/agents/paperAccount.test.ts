import { expect, it } from "vitest";
import type { AgentPaperAccount, AgentPaperPortfolio } from "../engine/mcp";
import { hasPaperActivity, markedPaperPnl, paperAgentPnl } from "./paperAccount";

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

it.each<[string, Partial<AgentPaperPortfolio>, number | null]>([
  ["the total wins over the positions", { totalUnrealizedPnlUsd: -1, positions: [position] }, 2],
  ["a total of null is unknown", { totalUnrealizedPnlUsd: null }, null],
  [
    "no total: the positions are summed",
    { positions: [{ unrealizedPnlUsd: 1 }, { unrealizedPnlUsd: -5 }] },
    -1,
  ],
  ["no total and a position without a bid", { positions: [{ unrealizedPnlUsd: 1 }, position] }, null],
  ["nothing open", {}, 3],
  ["no realised P&L", { realizedPnlUsd: null, totalUnrealizedPnlUsd: 1 }, null],
])("marked P&L: %s", (_, portfolio, pnlUsd) => {
  expect(markedPaperPnl(accountWith({ realizedPnlUsd: 3, ...portfolio }))).toBe(pnlUsd);
});
