/*
 * Offers three named Python strategies as text, the first of them taken from scriptTemplate.
 */
import type { ScriptExample } from "#model/engine/scripts";
import { scriptTemplate } from "#model/scripts/scriptTemplate";

/**
 * Each value read with get is tested for None before it is compared, since Python raises an error
 * when None meets a number. Without "contracts" in the answer, the size is left to the engine.
 */
const withTheModel = `# tavrek-script v1
# name: With the Model
# description: Buys when the spot price says more than the order book.

def decide(ctx):
    prob = ctx.get("modelProb")
    mins_left = ctx.get("minsLeft")
    if prob is None or mins_left is None or mins_left > 6.0:
        return None
    side = "up" if prob >= 0.5 else "down"
    ask = ctx.get("upAsk" if side == "up" else "downAsk")
    edge = ctx.get("edgeNetCents")
    if ask is None or edge is None or edge < 2.0:
        return None
    if 0.60 <= ask <= 0.97:
        log(f"{ctx['asset']} {side} at {ask:.2f}, edge {edge:.1f} cents")
        return {"side": side, "price": "ask", "reason": "model ahead of the book"}
    return None
`;

/**
 * The test of the source comes first, so the limits on value and price apply to whale signals
 * alone.
 */
const bigWhales = `# tavrek-script v1
# name: Big Whales
# description: Follows only large orders on clear favorites.

def decide_signal(signal):
    if signal["source"] != "whale":
        return False
    return signal["dollarValue"] >= 10000 and 0.60 <= signal["price"] <= 0.85
`;

export const exampleScripts: ScriptExample[] = [
  { name: "Late favorite", code: scriptTemplate },
  { name: "With the model", code: withTheModel },
  { name: "Follow only big whales", code: bigWhales },
];
