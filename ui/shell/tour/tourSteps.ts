/*
 * Lists the stops of the tour as plain data, in the order in which the walk visits them.
 * `useTourWalk` moves through the array by index and passes by a step whose `id` matches no
 * visible element, so an entry can stay in the list while its target is absent. `useTourPlace`
 * finds the element to light up by the same `id`, and hands `prefer` on to choose the card's side.
 * The sidebar entries come from `tourStep`; the two status entries at the end are written out and
 * have no `page`.
 */
import type { PageId } from "../pages/pageIds";
import type { PopoverSide } from "./placeTourPopover";

/**
 * `findTourTarget` puts the `id` between quotes in an attribute selector, so it must hold no quote
 * or backslash, and of two elements with the same mark the first in the document is taken. A mark
 * renamed without its step raises no error: the tour just passes the step by. The walk finds its
 * place by object identity, so the steps must stay the same objects while it runs. In a rebuilt
 * list `steps.indexOf` gives -1, and going forward would start again at 0.
 */
export interface TourStep {
  /** The value of its target's `data-tour` mark. */
  id: string;
  /** A short heading. */
  group: string;
  /**
   * Need not be unique: two steps are called Wallet, one with the id `nav-api` and one with
   * `wallet`.
   */
  title: string;
  body: string;
  /** What "Go there" opens. */
  page?: PageId;
  /** The order in which to try the target's sides. */
  prefer?: PopoverSide[];
}

/** A step at the page's own entry in the sidebar. */
function tourStep(page: PageId, group: string, title: string, body: string): TourStep {
  // The page `agents` gives the id `nav-agents`, which the `data-tour` mark of its sidebar entry
  // has to match. A new prefix here without new marks would make the tour skip the sidebar and go
  // straight to the status steps. `prefer` stays unset, so the card tries the right side first,
  // then left, bottom and top.
  return { id: `nav-${page}`, group, title, body, page };
}

/** In the order of the sidebar. */
export const tourSteps: readonly TourStep[] = [
  tourStep(
    "agents",
    "Agents",
    "AI Agents",
    "Connect the AI agent you already use (Claude Desktop, Claude Code, Cursor, Codex, Windsurf or VS Code), or the in-app Autopilot. Agents start on paper, and a scoreboard checks whether their forecasts beat the market price.",
  ),
  tourStep(
    "visualizer",
    "Agents",
    "Agent Hub",
    "A live view of what your agents and the bot are doing: tool calls, forecasts, signals and trades. It only shows activity; nothing on it places an order.",
  ),
  tourStep(
    "dashboard",
    "Overview",
    "Dashboard",
    "A snapshot of the account and the engines: balance, P&L, recent signals and bot health.",
  ),
  tourStep(
    "discover",
    "Terminal",
    "Discover",
    "Browse and search every Polymarket market by volume, closing time or newness. A good first stop if you want to look around before automating anything.",
  ),
  tourStep(
    "market",
    "Terminal",
    "Market",
    "One market in depth: chart, order book, tape and resolution rules, and a ticket to trade it by hand.",
  ),
  tourStep(
    "track",
    "Terminal",
    "Track",
    "Your own positions, resting orders and fills, whoever placed them: the paper book in Paper, your wallet in Live.",
  ),
  tourStep(
    "strategies",
    "Automation",
    "Strategies",
    "Built-in presets for the engines. None has a proven edge, so try anything on paper or in Backtest first.",
  ),
  tourStep(
    "main",
    "Automation",
    "Main Engine",
    "The whale and momentum engine: its gates, sizing and risk limits, with its own on/off switch.",
  ),
  tourStep(
    "crypto15m",
    "Automation",
    "Crypto",
    "Polymarket's short crypto up/down markets, with their own engine and their own switch, off by default.",
  ),
  tourStep(
    "perps",
    "Automation",
    "Perps",
    "A market maker for Polymarket Perps that quotes both sides for liquidity rewards. It has its own switch and loss limits.",
  ),
  tourStep(
    "copy",
    "Automation",
    "Copy Trading",
    "Follow wallets you pick and mirror their new entries at your own size. Off until you switch it on.",
  ),
  tourStep(
    "scripts",
    "Automation",
    "Scripts",
    "Write your own strategies in Python, or have an AI draft them, then backtest them and run them under money rails. Live scripts have their own switch, off by default.",
  ),
  tourStep(
    "positions",
    "Automation",
    "Bot positions",
    "The engines' own ledger of open and recent positions, separate from what you trade by hand.",
  ),
  tourStep(
    "signals",
    "Automation",
    "Signals",
    "Whale and momentum signals as the scanners find them. A signal is a reason to look at a market, not a promise it will pay.",
  ),
  tourStep(
    "backtest",
    "Automation",
    "Backtest",
    "Replay a strategy against the ticks and signals this app has recorded, with real Polymarket fees.",
  ),
  tourStep(
    "terminal",
    "Automation",
    "Cockpit HUD",
    "A full-screen heads-up view of the engines while they run.",
  ),
  tourStep(
    "api",
    "Account",
    "Wallet",
    "Connect your Polymarket wallet, needed only to trade Live; Paper needs none. The key stays on this computer.",
  ),
  tourStep(
    "history",
    "Account",
    "History",
    "The bot's session diary and the full ledger of its settled trades.",
  ),
  tourStep(
    "profiles",
    "Account",
    "Profiles",
    "Save, export and import snapshots of each engine's settings. A profile never carries your agents, keys or Paper/Live mode.",
  ),
  tourStep(
    "accounts",
    "Account",
    "Accounts",
    "Run a second, fully separate copy of the app with its own wallet and settings.",
  ),
  tourStep(
    "remote",
    "App",
    "Remote",
    "Pair a Discord or Telegram bot to check on the app from your phone. Trading from the phone is a separate permission, off by default.",
  ),
  tourStep(
    "settings",
    "App",
    "Settings",
    "Paper or Live for the whole app, your AI provider, and the app's own preferences. Changes apply immediately.",
  ),
  tourStep(
    "logs",
    "App",
    "Logs",
    "A live tail of the backend's log. The first place to look when something is not doing what you expected.",
  ),
  tourStep(
    "guide",
    "App",
    "Guide",
    "How the app works and what each setting does, in more depth than this tour.",
  ),
  tourStep("about", "App", "About", "Version, links, support and credits."),
  {
    id: "wallet",
    group: "Status",
    title: "Wallet",
    body: "Your balance: cash plus positions. The pill says which book the app trades: PAPER is imaginary money on real order books, LIVE is your real wallet.",
  },
  {
    id: "tour-info",
    group: "Status",
    title: "Replay this tour",
    body: "Click this any time to take the tour again.",
  },
];
