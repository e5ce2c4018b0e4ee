/** What a new strategy script starts as: buys the late favorite at an ask of 80 to 95 cents. */
export const scriptTemplate = `# tavrek-script v1
# name: My Strategy
# description: Describe what this strategy does.

def decide(ctx):
    mins_left = ctx.get("minsLeft")
    if mins_left is None or mins_left > 3.0:
        return None
    favorite = ctx.get("favorite")
    if favorite not in ("up", "down"):
        return None
    ask = ctx.get("upAsk" if favorite == "up" else "downAsk")
    if ask is None:  # no real order book on this tick: never trade a phantom quote
        return None
    if 0.80 <= ask <= 0.95:
        return {"side": favorite, "price": "ask", "reason": "late favorite"}
    return None
`;
