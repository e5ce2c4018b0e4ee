/*
 * Assembles the documentation that a script writer gets: a contract in prose, the keys of ctx, the
 * limits on orders, and code to start from. The notes on records and on Python are put together
 * once, when the module loads, while the timeout and the limits are read from the world's config
 * at each call. The contract takes its hooks from scriptHooks and ends with the two notes, so most
 * changes to the script interface show up here through the lists that it imports.
 */
import { channelPatchKeys } from "#model/config/filterChannelConfigPatch";
import type { ScriptApiDocs, ScriptExample, ScriptRails } from "#model/engine/scripts";
import { recordKeys } from "#model/scripts/recordKeys";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import { contextFields } from "./contextFields";
import { edgePresets } from "./edgePresets";
import { describeSignature, scriptHooks } from "./scriptHooks";

/**
 * The key lists come from recordKeys and channelPatchKeys, so a new key appears by itself. The
 * sentences on units and on missing values are written by hand and have to follow any change to
 * the records. Portfolio is explained here because contextFields doesn't list it.
 */
const recordNote = [
  "The keys of ctx are listed below. Those of the others:",
  ...Object.entries(recordKeys).map(([record, keys]) => `${record}: ${keys.join(", ")}`),
  `app: ${channelPatchKeys.join(", ")}`,
  "portfolio, in ctx and market: cashUsd, totalUsd; None in backtests",
  "Prices are fractions of $1 unless their name ends in Cents; priceChange is since yesterday. confidence runs from 0 to 100, unrealizedPct is in percent, tpPct and slCents are None. Times read 2026-01-05T10:00:00.000+00:00.",
  "In on_settle, position also has pnlUsd. For a general market, manage gets the market as its ctx.",
].join("\n");

/**
 * Plain prose that nothing derives from the interpreter: a change in what scripts can import or
 * use has to be entered here by hand. Doubled backslashes in these strings reach the reader as
 * single ones.
 */
const pythonNote = [
  "The practice engine runs scripts with MicroPython, without files, network or installed packages. Of the standard library, use only these:",
  "- math: all but cbrt, comb, dist, exp2, fsum, gcd, hypot, isqrt, lcm, log1p, nextafter, perm, prod, remainder, sumprod, ulp",
  "- statistics: mean, fmean, median, stdev, pstdev, variance, pvariance, NormalDist(mu, sigma).cdf(x)",
  "- random: random, uniform, randint, randrange, choice, seed",
  "- json: loads(text), dumps(value)",
  "- re: compile, match, search, sub(pattern, by, text), for patterns of up to 60 characters without flags, {n}, \\b, (?P…) and (?=…); matches have only group(n), not group()",
  '- datetime: datetime, date, time, timedelta, timezone, without strptime, isocalendar and fromisoformat("…Z")',
  "- time: time, monotonic, gmtime, localtime, strftime",
  "- collections: namedtuple without _asdict and _replace, defaultdict, Counter with update and most_common, deque with maxlen, append, appendleft, extend, pop, popleft, clear",
  "- itertools: accumulate, chain without from_iterable, count, cycle, islice, repeat",
  "- functools: partial, reduce, wraps",
  "- heapq: heappush, heappop, heapify",
  "- copy: copy, deepcopy",
  "- typing: only for annotations and aliases",
  "Of the language, leave out:",
  '- match, [*a, b], def f(a, /), a.keys() & b, "abc"[::-1], (1, 2)[::-1], attributes of functions, type aliases without typing (Price = float | None)',
  "- of texts: capitalize, title, casefold, swapcase, isalnum, isdecimal, isnumeric, removeprefix, removesuffix, translate, zfill, ljust, rjust, center with a fill character",
  "- of numbers: bit_length, is_integer",
  "- sum(start=…), split(maxsplit=…), zip(strict=…), accumulate(initial=…)",
  'f"{x:,.2f}" writes no thousands separators, and list.sort() may swap equal items; sorted() does not. Dicts get slow beyond a thousand keys, sets don\'t.',
].join("\n");

/** Names that a script can use without importing them */
const injected = ["log", "math", "statistics", "json", "datetime"];

/**
 * The side follows from modelProb alone, and edgeNetCents speaks of the model's likelier side, so
 * both concern the same bet. With modelProb 0.30 the side is down and downAsk is read: at 0.65
 * with an edge of 3.0 the script buys, at 0.55 it returns None whatever the edge. The braces of
 * the f-string stay as they are, because TypeScript fills in only those after a dollar sign.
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
 * Answers with a boolean instead of an order. Signal prices are fractions, so 0.60 to 0.85 stands
 * for 60 to 85 cents with both ends included, and a trade of exactly 10000 still counts. The
 * source is tested first, so other signals are turned down before their dollarValue is compared.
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

/**
 * The timeout goes out twice, as a number and inside the contract's text. Both come from the same
 * setting, so they can't disagree.
 */
export function describeScriptApi(world: World): ScriptApiDocs {
  return {
    contract: writeContract(world.config.scriptHookTimeoutSec),
    fields: contextFields,
    injected,
    hookTimeoutSec: world.config.scriptHookTimeoutSec,
    rails: describeRails(world),
    examples: exampleScripts,
    presets: edgePresets,
  };
}

/**
 * The order size is a constant, unlike the other limits, which come from the config. The contract
 * spells out its own number for orders without "contracts", so a change to SMALLEST_ORDER has to
 * be carried over there by hand.
 */
function describeRails({ config }: World): ScriptRails {
  return {
    maxEntryCents: config.scriptMaxEntryCents,
    maxContracts: config.scriptMaxContracts,
    maxOpen: config.scriptMaxOpen,
    dailyLossUsd: config.scriptDailyLossUsd,
    defaultOrderSize: SMALLEST_ORDER,
  };
}

function writeContract(timeoutSec: number): string {
  // Each hook becomes three lines: its signature, when it is called and what it returns. Its
  // purpose has to read on from the word "called", and a hook without an answer is said to return
  // nothing.
  const hooks = scriptHooks.map((hook) => {
    const { purpose, answer = "nothing" } = hook;
    return `${describeSignature(hook)}\n    called ${purpose}\n    returns ${answer}`;
  });
  // Blank lines separate these parts, while the notes at the end keep their own single line breaks
  // and so stay together as blocks.
  return [
    "A strategy script is one Python file. Its first lines name it:",
    "# tavrek-script v1\n# name: My Strategy\n# description: One line about it.",
    "The engine calls the functions that it finds, its hooks. One that acts is enough.",
    ...hooks,
    "Every hook may take state as its last parameter: a dict that keeps what it holds until the script stops, or changes between shadow and real orders.",
    `A hook must return within ${timeoutSec} s: no sleeping, no network, no endless loops. An error stops the script, and what it holds is then held to settlement: read what can be missing with .get().`,
    'Prices in ctx are fractions of $1 (0.95 is 95¢). An ask can be None: then there is no real order book, so return None. "price": "ask" pays the best ask; a price in cents, such as 85, is the most that the order pays. Without "contracts" it buys 5.',
    "One entry for each market. Positions are held to settlement unless manage() sells them.",
    'log("text") writes to the script\'s log.',
    recordNote,
    pythonNote,
  ].join("\n\n");
}
