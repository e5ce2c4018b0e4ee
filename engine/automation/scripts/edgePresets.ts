/*
 * Holds three ready strategies as Python text, together with what a user reads before choosing
 * one. Each script takes in the same block of knobs when the module loads, so the knobs have to be
 * defined above the scripts. In each, decide turns down windows that don't fit, then passes the
 * ask to contracts_at, which derives the order size from bankroll and risk.
 */
import type { EdgePreset } from "#model/engine/scripts";

/** The knobs that the Strategies page sets, and the stake that follows from them. */
const knobs = `BANKROLL_USD = 100.0
RISK = "medium"

STAKE_SHARES = {"low": 0.01, "medium": 0.02, "high": 0.04}


def contracts_at(ask):
    return max(5, int(BANKROLL_USD * STAKE_SHARES[RISK] / ask))
`;

/**
 * Skips moves below 0.05 % and asks outside 0.88 to 0.95, both ends included. Python stops at the
 * first true part of an "or", so a missing minsLeft or ask is never compared with a number. With
 * the default knobs, an ask of 0.92 gives 100 * 0.02 / 0.92, about 2.2, which the minimum raises
 * to 5 contracts.
 */
const patientFavorite = `# tavrek-script v1
# name: Patient Favorite
# description: Buys the clear favorite late and holds it to settlement.

${knobs}

def decide(ctx):
    mins_left = ctx.get("minsLeft")
    if mins_left is None or mins_left > 2.5 or ctx["deltaPct"] < 0.0005:
        return None
    favorite = ctx["favorite"]
    ask = ctx.get("upAsk" if favorite == "up" else "downAsk")
    if ask is None or not 0.88 <= ask <= 0.95:
        return None
    log(f"{ctx['asset']}: {favorite} at {ask:.2f}, {mins_left:.1f} min left")
    return {
        "side": favorite,
        "price": "ask",
        "contracts": contracts_at(ask),
        "reason": "clear favorite, little time left",
    }
`;

/**
 * The comparison with != sets two booleans against each other: a positive histogram has to go with
 * a favorite of up. At macdHist 3.2 and up the script goes on, at -1.5 and up it returns None. A
 * bankroll of 500 at medium risk and an ask of 0.80 gives 12 contracts.
 */
const tailwind = `# tavrek-script v1
# name: Tailwind
# description: Buys a moderate favorite while most other coins lean the same way.

${knobs}

def decide(ctx):
    mins_left = ctx.get("minsLeft")
    if mins_left is None or mins_left > 7.0 or ctx["peersAgree"] < 0.7:
        return None
    favorite = ctx["favorite"]
    trend = ctx.get("macdHist") or 0
    if (trend > 0) != (favorite == "up"):
        return None
    ask = ctx.get("upAsk" if favorite == "up" else "downAsk")
    if ask is None or not 0.70 <= ask <= 0.84:
        return None
    log(f"{ctx['asset']}: {favorite} at {ask:.2f} with the others")
    return {
        "side": favorite,
        "price": "ask",
        "contracts": contracts_at(ask),
        "reason": "the market leans the same way",
    }
`;

/**
 * The move so far may be at most twice that of a typical minute: with sigma1m at 0.0008, a
 * deltaPct of 0.0012 passes and 0.002 doesn't. At such low asks the stake decides the size and not
 * the minimum: 100 * 0.02 / 0.06 gives 33 contracts.
 */
const lastMinuteUpset = `# tavrek-script v1
# name: Last-Minute Upset
# description: Buys cheap underdogs in windows that are still close.

${knobs}

def decide(ctx):
    mins_left = ctx.get("minsLeft")
    if mins_left is None or mins_left > 3.0 or ctx["deltaPct"] > 2 * ctx["sigma1m"]:
        return None
    underdog = "down" if ctx["favorite"] == "up" else "up"
    ask = ctx.get("upAsk" if underdog == "up" else "downAsk")
    if ask is None or not 0.04 <= ask <= 0.12:
        return None
    log(f"{ctx['asset']}: {underdog} at {ask:.2f}")
    return {
        "side": underdog,
        "price": "ask",
        "contracts": contracts_at(ask),
        "reason": "one move away from turning",
    }
`;

/**
 * The texts repeat figures from the scripts and have to change with them. A win at 4¢ pays 25
 * times the stake and one at 12¢ about 8 times; a favorite bought at 92¢ gains 8¢ or loses 92¢
 * before fees, so one loss undoes between eleven and twelve wins.
 */
export const edgePresets: EdgePreset[] = [
  {
    id: "patient-favorite",
    name: "Patient Favorite",
    tagline: "Waits for the last minutes, then buys a favorite at 88 to 95¢.",
    expected: "Wins about 9 bets in 10 and still ends close to zero: −2 to +1¢ a contract after fees.",
    risks: "One lost bet takes back what ten to fifteen won ones brought, and losses like to come together.",
    bankrollMin: 50,
    code: patientFavorite,
  },
  {
    id: "tailwind",
    name: "Tailwind",
    tagline: "Buys a moderate favorite while most other coins lean the same way.",
    expected: "Wins about 3 bets in 4, at a price that asks for just that: −3 to +2¢ a contract after fees.",
    risks: "Coins that move together also turn together, so several bets can be lost within one window.",
    bankrollMin: 100,
    code: tailwind,
  },
  {
    id: "last-minute-upset",
    name: "Last-Minute Upset",
    tagline: "Buys underdogs at 4 to 12¢ in windows that are still close.",
    expected: "Loses more than 9 bets in 10; the rest pay 8 to 25 times the stake. Around −1¢ a contract.",
    risks: "Long losing runs are the rule. A bankroll can be gone before the first upset comes.",
    bankrollMin: 100,
    code: lastMinuteUpset,
  },
];
