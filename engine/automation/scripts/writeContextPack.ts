/*
 * Builds one Markdown text that a user can hand to an AI assistant, so that it can write a script
 * that fits this app. It joins fixed advice with the script interface, the current limits and the
 * amount of recorded data, all read at the moment of the call.
 */
import { countSettledWindows, describeCollection } from "../../bot/collectionStats";
import type { World } from "../../world/world";
import { MOMENTS, unplayedHooks } from "./backtestScript";
import { describeScriptApi } from "./describeApi";
import { SCRIPT_INTERVAL } from "./scriptInterval";

/** All that an AI assistant has to know to write a strategy script for this user. */
export function writeContextPack(world: World): string {
  // Keys that can't be backtested are marked in the list below, as a script has to cope with None
  // there.
  const { contract, fields, injected = [], rails, examples } = describeScriptApi(world);
  const { config } = world;
  const { main } = describeCollection(world);
  // The order here is the order in the text. Limits from `rails` and `config` follow the settings,
  // but the smallest order of 5 and the 8 coins are plain words that have to be changed by hand.
  // Hook names are joined with "(), " and closed with "()", so a and b read as "a(), b()". Each
  // example's code has to end with a line break, or the closing fence would stick to its last
  // line.
  const sections: [title: string, text: string][] = [
    [
      "Your task",
      [
        "You help a trader write a strategy script for prediction markets. Ask what the strategy should do if that is unclear.",
        "Answer with one sentence on how the strategy loses money, then one complete Python file in a single ```python block.",
        "Don't promise profit.",
      ].join("\n"),
    ],
    ["The script interface", contract],
    [
      "Keys of ctx",
      fields
        .map(
          ({ name, doc, backtestable }) =>
            `- ctx["${name}"]: ${doc}${backtestable ? "" : " (live only, None in backtests)"}`,
        )
        .join("\n"),
    ],
    ["Usable without an import", injected.join(", ")],
    [
      "Limits that no script can raise",
      [
        `- highest entry price: ${rails.maxEntryCents} cents`,
        `- largest order: ${rails.maxContracts} contracts; smallest: 5`,
        `- open positions per script: ${rails.maxOpen}`,
        `- no new entries for the day after a loss of $${rails.dailyLossUsd}`,
        `- general markets offered at each look: ${config.scriptMarketLimit}, with a spread of at most ${config.scriptMarketMaxSpreadCents} cents`,
      ].join("\n"),
    ],
    [
      "What the user can test it on",
      [
        `- ${countSettledWindows(world, SCRIPT_INTERVAL)} settled Up/Down windows of the interval "${SCRIPT_INTERVAL}", over 8 coins`,
        `- ${main.whales} whale signals and ${main.alerts} momentum signals`,
        `A backtest asks decide() ${MOMENTS.length} times for each window, mostly near its close, buys at the recorded ask, pays the taker fee and holds to settlement. It doesn't replay ${unplayedHooks.join("(), ")}().`,
      ].join("\n"),
    ],
    [
      "What to keep in mind",
      [
        "- decide() is called every few seconds live, and minutes apart in a backtest: tell time by minsLeft, not by counting calls.",
        "- A favorite at 95 cents has to win 19 times in 20 just to break even before fees.",
        "- The taker fee is highest near 50 cents and small near 0 and 100.",
        "- Coins move together: eight bets in one window are closer to one bet than to eight.",
        "- Few conditions with round numbers beat many finely tuned ones.",
      ].join("\n"),
    ],
    ["Examples", examples.map(({ name, code }) => `${name}:\n\`\`\`python\n${code}\`\`\``).join("\n\n")],
  ];
  // A blank line parts heading, text and sections, and the whole ends with a single line break.
  return `${sections.map(([title, text]) => `## ${title}\n\n${text}`).join("\n\n")}\n`;
}
