/*
 * Sets out the five monitors that stand on a desk and turns each one's paint function into a
 * painter that needs nothing but a screen. A repaint runs in a fixed order: background, the
 * monitor's own content, then a veil when the desk's mode is "off". The veil has to come last
 * because it dims what is already on the canvas. No state is kept here; the desk and the board are
 * read again at each repaint.
 */
import type { AgentDesk } from "../rules/agentDesk";
import type { DeskBook } from "../rules/DeskBook";
import type { MonitorModel } from "./CanvasMonitor";
import {
  display,
  MONITOR_COLORS,
  mono,
  type Painter,
  paintPanelBackground,
  paintRect,
  paintText,
  type Screen,
} from "./monitorKit";
import { paintCallsMonitor } from "./paintCallsMonitor";
import { paintMarketMonitor } from "./paintMarketMonitor";
import { paintPulseMonitor } from "./paintPulseMonitor";
import { paintRecordMonitor } from "./paintRecordMonitor";
import { paintStatusMonitor } from "./paintStatusMonitor";

interface DeskMonitor extends MonitorModel {
  /**
   * A paint function may declare fewer parameters, as paintCallsMonitor does by leaving out the
   * board.
   */
  paint: (screen: Screen, desk: AgentDesk, board: DeskBook["board"]) => void;
}

/** Placed in the frame of a desk, whose sitter faces −z. */
export const DESK_MONITORS = {
  calls: {
    paint: paintCallsMonitor,
    pixels: [768, 432],
    size: [0.98, 0.55],
    tick: 1,
    at: [0, 1.14, -0.17],
    pitch: -0.03,
  },
  pulse: {
    paint: paintPulseMonitor,
    pixels: [768, 216],
    size: [0.98, 0.275],
    tick: 3,
    at: [0, 1.6, -0.19],
    pitch: 0.1,
  },
  market: {
    paint: paintMarketMonitor,
    pixels: [576, 360],
    size: [0.74, 0.46],
    tick: 2,
    at: [-0.9, 1.1, -0.07],
    yaw: 0.5,
  },
  record: {
    paint: paintRecordMonitor,
    pixels: [576, 360],
    size: [0.74, 0.46],
    tick: 3,
    at: [0.9, 1.1, -0.07],
    yaw: -0.5,
  },
  status: {
    paint: paintStatusMonitor,
    pixels: [324, 576],
    size: [0.36, 0.64],
    tick: 2,
    at: [1.42, 1.06, 0.06],
    yaw: -0.78,
  },
} satisfies Record<string, DeskMonitor>;

/**
 * The desk object is captured once, while the board is looked up on the book at each paint, so a
 * board that is replaced later shows without a new painter.
 */
export function deskPainter({ paint }: DeskMonitor, desk: AgentDesk, book: Pick<DeskBook, "board">): Painter {
  return (screen) => {
    paintPanelBackground(screen);
    paint(screen, desk, book.board);
    if (desk.mode === "off") paintOffVeil(screen, desk);
  };
}

/**
 * Tells apart the two ways a desk can be off: an enabled agent is held back by the general
 * setting, a disabled one by its own switch.
 */
function paintOffVeil(screen: Screen, { enabled }: AgentDesk): void {
  const { w, h } = screen;
  const [title, sub] = enabled
    ? ["AGENTS OFF", "agent trading is off in AI Agents"]
    : ["SWITCHED OFF", "switched off on the AI Agents page"];
  // Wide screens stop at 54 px; the status screen, 324 px wide, gets 324 / 11, about 29 px.
  const size = Math.min(w / 11, 54);
  paintRect(screen, 0, 0, w, h, "rgba(2,6,12,0.62)");
  // An empty screen has its note in this very place.
  paintRect(screen, 0, h / 2 - 14 - 0.6 * size, w, 0.6 * size + 76, "#04080f");
  paintText(screen, title, w / 2, h / 2 - 8, {
    font: display(800, size),
    color: MONITOR_COLORS.soft,
    align: "center",
  });
  paintText(screen, sub, w / 2, h / 2 + 30, {
    font: mono(500, Math.min(w / 34, 16)),
    color: MONITOR_COLORS.muted,
    align: "center",
  });
}
