/*
 * Hangs a grid of painted screens on the wall and repaints them from one `WallSource`. Each slot
 * pairs a painter with a tick, and its index decides its place in the grid. `update` passes on a
 * shortest repaint gap that depends on how near the camera is.
 */
import { Group, Mesh, MeshStandardMaterial, PlaneGeometry } from "three";
import { VertexColorBatch } from "../../kit/meshes/VertexColorBatch";
import { WALL_GRID } from "../layout";
import type { WallSource } from "../rules/Office";
import { addMonitorCasing, CanvasMonitor, type MonitorModel } from "./CanvasMonitor";
import { type Painter, paintPanelBackground } from "./monitorKit";
import { paintWallAccount, paintWallRails, paintWallTime } from "./wallFigures";
import {
  paintWallAgents,
  paintWallCalls,
  paintWallPositions,
  paintWallSettled,
  paintWallSignals,
} from "./wallLists";

/** The upper row and then the lower, from left to right as seen from the room. */
const SLOTS = [
  { paint: paintWallAccount, tick: 5 },
  { paint: paintWallAgents, tick: 5 },
  { paint: paintWallCalls, tick: 5 },
  { paint: paintWallTime, tick: 1 },
  { paint: paintWallPositions, tick: 5 },
  { paint: paintWallSignals, tick: 5 },
  { paint: paintWallSettled, tick: 5 },
  { paint: paintWallRails, tick: 5 },
];

/** Farther off than this, only the large figures can be read. */
const NEAR_DISTANCE = 12;
const REPAINT_GAP_S = { near: 0.5, far: 1 };

/** Eight screens that show the account, the bot and every agent. */
export class VideoWall {
  readonly group = new Group();
  readonly #monitors: CanvasMonitor[];

  constructor(source: WallSource) {
    const plane = new PlaneGeometry();
    const casings = new VertexColorBatch();
    this.#monitors = SLOTS.map(({ paint, tick }, slot) => {
      const model = modelOf(slot, tick);
      // The background goes first, as it would cover the figures.
      const painter: Painter = (screen) => {
        paintPanelBackground(screen);
        paint(screen, source);
      };
      // Casings are gathered in one batch and must all be in it before `build` below makes them a
      // single mesh.
      addMonitorCasing(casings, model, false);
      // Slot 4 gets a stagger of 0.5, so its first tick lasts 2.5 seconds instead of 5.
      return new CanvasMonitor(plane, model, painter, slot / SLOTS.length);
    });
    this.group.add(
      new Mesh(casings.build(), new MeshStandardMaterial({ vertexColors: true, roughness: 0.5 })),
      ...this.#monitors.map(({ mesh }) => mesh),
    );
  }

  /**
   * Only marks the screens; each still waits for its gap in `update`.
   */
  invalidate(): void {
    for (const monitor of this.#monitors) monitor.invalidate();
  }

  update(time: number, now: number, eyeX: number): void {
    // Measured along x alone: the camera is near once its x exceeds 0.94.
    const gap = WALL_GRID.x - eyeX < NEAR_DISTANCE ? REPAINT_GAP_S.near : REPAINT_GAP_S.far;
    for (const monitor of this.#monitors) monitor.update(time, now, gap);
  }
}

function modelOf(slot: number, tick: number): MonitorModel {
  const { x, y0, z0, cols, rows, w, h, gap } = WALL_GRID;
  // Slots count from the top, heights from below. Slot 5 is in the lower row, second column: y
  // 1.845, z -3.37.
  const rowFromBelow = rows - 1 - Math.floor(slot / cols);
  return {
    pixels: [1024, 576],
    size: [w, h],
    tick,
    at: [x, y0 + rowFromBelow * (h + gap) + h / 2, z0 + (slot % cols) * (w + gap) + w / 2],
    yaw: -Math.PI / 2,
  };
}
