/*
 * Turns one tool call of an agent into the beat that a view stages: a room, a bubble text, a feed
 * line and a gesture. A connection is handled first; other calls are dispatched by their outcome.
 * Refusals go to the vault, while finished and failed calls go to the room that the tool's name
 * selects. Bubbles are kept short, and the feed line carries the longer detail.
 */
import { isPositive } from "#ui/kit/formatters";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import type { Tone } from "../hud/tones";
import { shortMarketLabel } from "../shortMarketLabel";
import { clipText, forecastText, refusalReason } from "./activityTexts";
import type { Gesture, Room, RoomBeat } from "./roomBeat";

/**
 * No tool leads to these two rooms: the vault is reached through a refusal, and nothing here sends
 * a call to the optimizer.
 */
type ToolRoom = Exclude<Room, "vault" | "optimizer">;

/**
 * A tool missing from these lists still gets a room through the fallback in toolRoom.
 */
const TOOL_ROOMS: Record<ToolRoom, string[]> = {
  research: ["discover_markets", "search_markets", "get_market", "get_orderbook"],
  bridge: ["record_forecast", "get_status", "get_scoreboard"],
  backtest: [
    "get_data_inventory",
    "sample_research_rows",
    "summarize_research",
    "backtest_crypto15m",
    "backtest_signal_following",
    "backtest_script",
    "get_trade_history",
  ],
  forge: [
    "get_script_guide",
    "list_scripts",
    "get_script",
    "validate_script",
    "save_script",
    "set_script_enabled",
    "get_engine_config",
    "get_engine_status",
    "update_engine_config",
  ],
  desk: [
    "place_order",
    "preview_order",
    "get_portfolio",
    "get_order_status",
    "list_orders",
    "cancel_order",
    "move_funds",
  ],
};

const roomStyles: Record<ToolRoom, { emoji: string; tone: Tone; anim: Gesture }> = {
  research: { emoji: "🔎", tone: "whale", anim: "type" },
  bridge: { emoji: "🎯", tone: "gold", anim: "look" },
  backtest: { emoji: "🧪", tone: "test", anim: "type" },
  forge: { emoji: "🔨", tone: "forge", anim: "hammer" },
  desk: { emoji: "📡", tone: "momo", anim: "type" },
};

/** Also an agent's own emoji, until the user picks another. */
const ROBOT = "🤖";

/** `label` is the agent's name as it is shown. */
export function toolCallBeat(event: AgentCallEvent, label: string): RoomBeat {
  // This has to come before the dispatch, so that a connection is staged the same way whatever its
  // outcome.
  if (event.call === "connect") {
    const log = `👋 ${label} connected`;
    return {
      room: "bridge",
      anim: "cheer",
      text: "👋 connected",
      log,
      tone: "gold",
      run: false,
      connect: true,
    };
  }
  return beatsByOutcome[event.outcome](event, label);
}

/**
 * The table can stand above the three functions because function declarations are hoisted.
 */
const beatsByOutcome = { ok: doneBeat, refused: refusedBeat, error: failedBeat };

function refusedBeat({ reason, summary }: AgentCallEvent, label: string): RoomBeat {
  const phrase = refusalReason(reason);
  return {
    room: "vault",
    anim: "type",
    text: `⛔ refused: ${phrase}`,
    log: `⛔ ${label} · ${clipText(summary, 40)} refused: ${clipText(reason, 90) || phrase}`,
    tone: "loss",
    run: true,
  };
}

function failedBeat({ tool, reason }: AgentCallEvent, label: string): RoomBeat {
  const text = `⚠ ${tool || "a tool"} failed`;
  // An empty reason also falls back to the text of the bubble, hence || and not ??.
  const log = `⚠ ${label} · ${reason || text}`;
  return { room: toolRoom(tool ?? ""), anim: "look", text, log, tone: "loss", run: false };
}

function doneBeat(event: AgentCallEvent, label: string): RoomBeat {
  const room = toolRoom(event.tool ?? "");
  const { emoji, tone, anim } = roomStyles[room];
  const { bubble, detail } = describeCall(event, room);
  // Calls that were folded into this one are mentioned only when there are some: 3 gives " (+3
  // more calls)".
  const folded = isPositive(event.suppressed) ? ` (+${event.suppressed} more calls)` : "";
  const who = label.startsWith(ROBOT) ? label : `${ROBOT} ${label}`;
  const log = `${who} · ${detail}${folded}`;
  // The clip also trims, so a call without a summary shows the bare emoji with no space after it.
  return { room, anim, text: clipText(`${emoji} ${bubble}`, 56), log, tone, run: false };
}

function describeCall(event: AgentCallEvent, room: ToolRoom): { bubble: string; detail: string } {
  const { tool, conditionId, title, mode, summary } = event;
  // A forecast is worded from its numbers and its summary is ignored. The market is named only in
  // the detail, to keep the bubble short.
  if (tool === "record_forecast") {
    const market = conditionId ? `${shortMarketLabel(conditionId, title)} · ` : "";
    return { bubble: forecastText(event), detail: market + forecastText(event) };
  }
  // Only the desk shows the mode, as in "PAPER buy 5 YES"; the summary in the bubble is then cut
  // slightly earlier to make room.
  const prefix = room === "desk" && mode ? `${mode.toUpperCase()} ` : "";
  return { bubble: prefix + clipText(summary, prefix ? 44 : 46), detail: prefix + (summary ?? "") };
}

function toolRoom(tool: string): ToolRoom {
  const rooms = Object.keys(TOOL_ROOMS) as ToolRoom[];
  const listed = rooms.find((room) => TOOL_ROOMS[room].includes(tool));
  // An unlisted backtest tool is recognised by its prefix; anything else, an empty name included,
  // goes to the bridge.
  return listed ?? (tool.startsWith("backtest_") ? "backtest" : "bridge");
}
