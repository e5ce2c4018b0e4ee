/*
 * Turns an activity event into a beat: the room it plays in, its tone, a short text and a line for
 * the log. `activityBeat` picks a builder by the event's kind, and the builders add extras such as
 * a board, a capsule or an alarm to a common base. Events that have nothing to stage give null,
 * which callers must handle. The functions keep no state, so an event gives the same beat whenever
 * it comes.
 */
import { isPositive } from "#ui/kit/formatters";
import { formatCount } from "#ui/kit/shortFormatters";
import type { AgentMessageEvent } from "#ui/shell/activity/activityEvents";
import type { Tone } from "../hud/tones";
import { shortMarketLabel } from "../shortMarketLabel";
import {
  aiAnalysisText,
  atCents,
  backtestSummary,
  backtestVerdict,
  centsDelta,
  clipText,
  ENGINE_LABELS,
  shortStrategyName,
} from "./activityTexts";
import type { Room, RoomBeat } from "./roomBeat";
import type {
  BacktestEvent,
  HaltEvent,
  ManualOrderEvent,
  OptimizerEvent,
  PresetEvent,
  RuleEvent,
  ScriptEvent,
  StagedEvent,
} from "./stagedEvents";

const boardColors = { live: "#C4B5FD", paper: "#94A3B8", manual: "#FDE68A", canceled: "#9CA3AF" };

/**
 * Other kinds of rule get a bell and the neutral tone in `ruleBeat`.
 */
const ruleStyles = new Map<string, { mark: string; tone: Tone }>([
  ["stop", { mark: "🛑", tone: "loss" }],
  ["take", { mark: "🎯", tone: "win" }],
]);

/** Null for what isn't staged this way. A tool call needs its agent's name: see `toolCallBeat`. */
export function activityBeat(event: StagedEvent): RoomBeat | null {
  switch (event.kind) {
    case "agent":
      return agentMessageBeat(event);
    case "aiAnalysis":
      return beat("research", "whale", `🤖 ${aiAnalysisText(event)}`);
    case "backtest":
      return backtestBeat(event);
    case "optimizer":
      return optimizerBeat(event);
    case "script":
      return scriptBeat(event);
    case "preset":
      return presetBeat(event);
    case "manualOrder":
      return manualOrderBeat(event);
    case "rule":
      return ruleBeat(event);
    case "halt":
      return haltBeat(event);
    default:
      return null;
  }
}

/**
 * The order of the tests decides. Approvals come first, then orders by their mode, and the wording
 * of the message is looked at last. So an order whose message mentions a script is still staged at
 * the desk.
 */
function agentMessageBeat(event: AgentMessageEvent): RoomBeat {
  const { message, approvalId, decision, mode } = event;
  const short = clipText(message, 64);
  if (approvalId !== null && decision) {
    const text = `🛂 approval #${approvalId} ${decision}`;
    return beat("bridge", decision === "approved" ? "win" : "neutral", text, `${text} · ${short}`);
  }
  // Reached without a decision, so the approval is still being asked for.
  if (approvalId !== null) {
    return beat("bridge", "gold", `🛂 agent asks approval #${approvalId}`, `🛂 AGENT ${short}`);
  }
  if (mode === "paper" || mode === "live") return agentOrderBeat(event, mode);
  if (/^Autopilot run/i.test(message)) {
    return beat(
      "bridge",
      /failed/i.test(message) ? "loss" : "win",
      `🤖 ${clipText(message, 48)}`,
      `🤖 ${message}`,
    );
  }
  if (/script|settings changed/i.test(message)) {
    // Unlike the test above, this one minds capitals: "ENABLED" turns the beat gold, "enabled"
    // doesn't.
    return clippedBeat("forge", /LIVE|ENABLED/.test(message) ? "gold" : "forge", `🤖 agent ${short}`);
  }
  return clippedBeat("bridge", "neutral", `🤖 agent: ${short}`);
}

/** An order that was refused flies to no exchange, and stands on no board. */
function agentOrderBeat({ message, isRefused }: AgentMessageEvent, mode: "paper" | "live"): RoomBeat {
  const line = `🤖 AGENT ${clipText(message, 64)}`;
  // Returns before the capsule and the board are added, but still counts as an agent's order.
  if (isRefused) return { ...clippedBeat("desk", "loss", line), agentOrder: true };
  return {
    ...clippedBeat("desk", mode === "live" ? "momo" : "neutral", line),
    capsule: mode === "live",
    agentOrder: true,
    // The end of the message, which would tell, is cut off.
    board: {
      text: `AGENT ${mode === "paper" ? "PAPER " : ""}${clipText(message, 30)}`,
      color: boardColors[mode],
    },
  };
}

/**
 * The log repeats the text unless a caller has a longer line for it.
 */
function beat(room: Room, tone: Tone, text: string, log = text): RoomBeat {
  return { room, tone, text, log };
}

/**
 * Cuts the text to 52 but gives the log the line as it came.
 */
function clippedBeat(room: Room, tone: Tone, line: string): RoomBeat {
  return beat(room, tone, clipText(line, 52), line);
}

function backtestBeat(event: BacktestEvent): RoomBeat {
  const { engine, strategy, trades, netCents, equity } = event;
  const { text, pass } = backtestSummary(event);
  // Just a `pass` of exactly false gives the loss tone; an undecided test keeps its neutral one.
  // The stamp says "NO TRADES" for an unknown net or a count of zero, so no verdict is passed on
  // an empty run.
  return {
    ...beat("backtest", pass === false ? "loss" : "test", `🧪 ${text}`, `🧪 backtest: ${text}`),
    pass,
    series: equity,
    holo: `${ENGINE_LABELS[engine].toUpperCase()} · ${shortStrategyName(strategy)}`.slice(0, 20),
    stamp: netCents === null || !trades ? "NO TRADES" : backtestVerdict(netCents),
  };
}

function optimizerBeat({ coin, granularityH, slots, winner, winnerNetCents }: OptimizerEvent): RoomBeat {
  const winnerNet = winnerNetCents === null ? "" : ` ${centsDelta(winnerNetCents)}`;
  // Three parts joined by dots. A granularity of 4 adds " 4h", and a missing or zero one adds
  // nothing. The winner's net appears only together with its name.
  const parts = [
    `⚙️ optimized ${coin}${granularityH ? ` ${granularityH}h` : ""}`,
    slots.length > 0 ? formatCount(slots.length, "slot") : "no slots",
    winner ? `best ${shortStrategyName(winner)}${winnerNet}` : "no whole-day winner",
  ];
  return beat("optimizer", "opt", parts.join(" · "));
}

function scriptBeat({ op, ok, name, errors, detail }: ScriptEvent): RoomBeat | null {
  const script = name ? `"${clipText(name, 18)}"` : "a script";
  // An unknown count is written as "?", since "0 errors" would claim that the script was checked.
  const errorCount = errors === null ? "? errors" : formatCount(errors, "error");
  const tone = ok ? "forge" : "loss";
  switch (op) {
    case "created":
    case "saved": {
      const head = `🔨 ${op === "created" ? "new script" : "saved"} ${script}`;
      return beat("forge", tone, ok ? `${head} ✓` : `${head} · ${errorCount} — disabled`);
    }
    case "validated":
      return beat("forge", tone, ok ? `✔ validated ${script}` : `✗ ${script}: ${errorCount}`);
    case "enabled":
      return { ...beat("forge", "test", `▶ enabled ${script}`), deploy: true };
    case "disabled":
      return beat("forge", "neutral", `⏸ disabled ${script}`);
    case "autoDisabled": {
      // The log keeps up to 40 characters of the detail, while the text is cut again to 60 in all.
      const log = `⛔ engine disabled ${script}${detail ? `: ${clipText(detail, 40)}` : ""}`;
      return beat("forge", "loss", clipText(log, 60), log);
    }
    default:
      return null;
  }
}

/**
 * A preset that couldn't be applied is not staged at all.
 */
function presetBeat({ ok, what, name }: PresetEvent): RoomBeat | null {
  const text = `📋 applied ${what === "profile" ? "profile" : "preset"} "${clipText(name, 20)}"`;
  return ok ? { ...beat("forge", "forge", text), deploy: true } : null;
}

function manualOrderBeat(event: ManualOrderEvent): RoomBeat {
  const { op, ok, conditionId, title, message, filled, avgCents, status } = event;
  const market = conditionId ? shortMarketLabel(conditionId, title) : "order";
  if (op === "cancel") {
    const text = `${ok ? "✋ MANUAL cancel" : "MANUAL cancel refused"} · ${market}`;
    const board = { text: `MANUAL CANCEL ${market.slice(0, 12)}`, color: boardColors.canceled };
    // A cancel that was refused leaves its order on the book, so the board says nothing.
    return ok ? { ...beat("desk", "neutral", text), board } : beat("desk", "loss", text);
  }

  // The event's own action wins. Without one, "close" reads as SELL and other operations as BUY.
  const action = (event.action ?? (op === "close" ? "sell" : "buy")).toUpperCase();
  // A refused order ends here, so it gets neither capsule nor board.
  if (!ok) return beat("desk", "loss", `MANUAL ${action} refused · ${clipText(message, 40)}`);

  const order = `MANUAL ${action} ${event.side?.toUpperCase() ?? ""}`;
  const size = isPositive(filled) ? `${filled}×` : "";
  // With 3 filled this reads "filled 3×" and the price. With nothing filled it is the order's
  // status, or "sent" if there is none.
  const fill = size ? `filled ${size}${atCents(avgCents)}` : clipText(status, 14) || "sent";
  return {
    ...beat("desk", "momo", clipText(`🖐 ${order} ${market} · ${fill}`)),
    capsule: true,
    board: {
      text: clipText(`${order} ${size}${atCents(avgCents).trimStart()} ${market.slice(0, 10)}`),
      color: boardColors.manual,
    },
  };
}

function ruleBeat({ ruleKind, message }: RuleEvent): RoomBeat {
  const { mark, tone } = ruleStyles.get(ruleKind) ?? { mark: "🔔", tone: "neutral" };
  // The alarm belongs to "stop" rules alone; a "take" rule that fires is staged as a win.
  return {
    ...beat("vault", tone, `${mark} rule fired: ${clipText(message, 48)}`, `${mark} ${message}`),
    alarm: ruleKind === "stop",
  };
}

function haltBeat({ scope, reason }: HaltEvent): RoomBeat {
  // Any scope but "daily" is staged as a win with its full reason, and without an alarm.
  if (scope !== "daily") return beat("vault", "win", `🎯 ${reason}`);
  return { ...beat("vault", "loss", `🛑 daily stop: ${clipText(reason, 40)}`), alarm: true };
}
