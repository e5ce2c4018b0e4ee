/*
 * Checks which prices and minutes can be read out of a script's Python without running it, and how
 * large its orders get. Small bodies are put into one `decide()` template, so each case differs
 * only in its conditions or its order. One table holds code that yields a plan, the other code
 * that has to give null; the presets and the template are tested as they ship.
 */
import { expect, test } from "vitest";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { edgePresets } from "./edgePresets";
import { readTradingPlan, sizeEntry } from "./tradingPlan";

/** A usual script with these lines before its order */
const withLines = (lines: string, order = '{"side": side, "price": "ask"}') => `
MIN_PRICE, MAX_PRICE = 0.80, 0.92
SETTINGS = {"minutes": 2.5}

def decide(ctx):
    side = ctx["favorite"]
    ask = ctx.get("upAsk" if side == "up" else "downAsk")
    mins = float(ctx["minsLeft"])
${lines.replace(/^/gm, "    ")}
    return ${order}
`;

test.each<[lines: string, cents: [number, number], minutes: [number, number]]>([
  ["if ask is None or not MIN_PRICE <= ask <= MAX_PRICE: return None", [80, 92], [0, 15]],
  ["if ask > MAX_PRICE:\n    return None", [0, 92], [0, 15]],
  ["if ask < MIN_PRICE or mins > SETTINGS['minutes'] or mins < 1: return None", [80, 100], [1, 2.5]],
  ["if not (0.7 < ask and mins * 60 <= 90): return", [70.01, 100], [0, 1.5]],
  ["cents = round(ask * 100)\nif cents >= 57:\n    log('dear')\n    return None", [0, 56.99], [0, 15]],
  ["edge = ctx['modelProb'] - ask\nif edge < 0.03 or ask < 0.6: return None", [60, 100], [0, 15]],
  ["late = mins < 3\nif ctx['rsi'] > 70 or not late or ask > 0.9: return None", [0, 90], [0, 2.99]],
])("plays the prices and minutes of: %s", (lines, cents, minutes) => {
  expect(readTradingPlan(withLines(lines))).toMatchObject({ cents, minutes });
});

/**
 * Would give a plan by itself, so in the cases that use it the null comes from what is added.
 */
const inRange = "if not 0.8 <= ask <= 0.9: return None\n";

// A plan needs one price range that holds for all orders, on the side that is bought, at the ask.
// Buying the other side fails because the limit then lies on the favorite's price, and a fixed
// price of 70 is not the ask.
test.each<[what: string, lines: string, order?: string]>([
  ["sets no price", "if mins > 2: return None"],
  ["compares only an edge", "if ctx['modelProb'] - ask < 0.03: return None"],
  ["changes its limit with the time", "most = 0.9 if mins < 2 else 0.8\nif ask > most: return None"],
  [
    "changes its limit with another condition",
    "most = 0.9 if ctx['rsi'] < 50 else 0.8\nif ask > most: return None",
  ],
  ["clamps a price", "if min(ask, 0.95) > 0.9: return None"],
  ["scores", "score = 0\nif ask > 0.8: score += 1\nif score < 1 or ask > 0.95: return None"],
  ["leaves a gap", "if 0.3 < ask < 0.7: return None"],
  ["asks a function", `${inRange}if too_dear(ctx): return None`],
  ["sometimes keeps to less", `${inRange}if ctx['rsi'] > 70:\n    if ask > 0.85: return None`],
  ["loops", `${inRange}for most in (0.85, 0.8):\n    if ask > most: return None`],
  ["buys the other side", inRange, '{"side": "down" if side == "up" else "up", "price": "ask"}'],
  ["bids below the ask", inRange, '{"side": side, "price": 70}'],
])("doesn't play code that %s", (_, lines, order) => {
  expect(readTradingPlan(withLines(lines, order))).toBeNull();
});

test("buys each side while the code does", () => {
  const buy = (side: string) => `if 0.1 < ctx["${side}Ask"] < 0.2: return {"side": "${side}"}`;
  const either = readTradingPlan(`def decide(ctx):\n    ${buy("up")}\n    ${buy("down")}\n`);
  // Two favorites times two sides make four pairs. The set is needed since the hook is read twice
  // for each favorite, which can repeat a pair.
  expect(new Set(either?.buys.map(({ favorite, side }) => `${favorite}:${side}`)).size).toBe(4);
  const upset = readTradingPlan(edgePresets[2]?.code ?? "");
  expect(upset).toMatchObject({ cents: [4, 12], minutes: [0, 3] });
  // Without a plan this is undefined, not true, so a preset that can't be read fails here too.
  expect(upset?.buys.every(({ favorite, side }) => favorite !== side)).toBe(true);
  expect(readTradingPlan(scriptTemplate)?.buys.every(({ favorite, side }) => favorite === side)).toBe(true);
});

test("a preset stakes what its knobs say", () => {
  const code = edgePresets[0]?.code.replace('RISK = "medium"', 'RISK = "high"') ?? "";
  // A stake of $4 buys 8 contracts at 50 cents. At 95 cents it would buy 4, which is raised to the
  // smallest order of 5; at 10 cents it would buy 40, which is cut to the 20 allowed.
  expect([50, 95, 10].map((askCents) => sizeEntry(code, askCents, 20))).toEqual([8, 5, 20]);
});
