import type { Page } from "playwright-core";
import { CASINO_WALK_SPACE } from "#views/casino/plan/casinoWalkSpace";
import { type FloorPoint, floorDistance } from "#views/casino/plan/floorPoint";
import { PLAY_SPOTS } from "#views/casino/plan/playSpots";
import { BODY_RADIUS, resolveCollision } from "#views/kit/walk/walkSpace";
import { LiveViewDriver, openLiveView } from "./liveView";
import type { StageProbeOptions } from "./stageProbe";

/** Forward is (−sin yaw, −cos yaw). */
export interface EyePose extends FloorPoint {
  y: number;
  yaw: number;
  pitch: number;
}

interface WalkProbe {
  /** Of the camera that drew the last frame. */
  pose(): EyePose;
  face(point: FloorPoint, pitch: number): void;
  follow(route: FloorPoint[]): void;
}

declare global {
  interface Window {
    walkProbe: WalkProbe;
  }
}

const GRID = 0.1;
const CLEARANCE = BODY_RADIUS + 0.02;
/** A jump from the club's stage, with room to spare. */
const MAX_RISE = 2;

/** Opens the casino, past the onboarding and with its time held. */
export async function openCasino(page: Page, options?: StageProbeOptions): Promise<CasinoDriver> {
  await page.addInitScript(installWalkProbe);
  return new CasinoDriver((await openLiveView(page, options)).page);
}

/** Walks, sits down and plays. */
export class CasinoDriver extends LiveViewDriver {
  async walkIn(): Promise<void> {
    const button = this.page.getByRole("button", { name: "Walk", exact: true }).last();
    await button.dispatchEvent("click");
    await button.and(this.page.locator('[aria-pressed="true"]')).waitFor();
    await this.advance();
  }

  pose(): Promise<EyePose> {
    return this.page.evaluate(() => window.walkProbe.pose());
  }

  /** Round walls and furniture, as near to the point as a body gets. */
  async walkTo(point: FloorPoint): Promise<void> {
    const pose = await this.pose();
    // The overview's camera hangs outside the walls, from where the search would never end.
    if (pose.y > CASINO_WALK_SPACE.eye + MAX_RISE) throw new Error("Walk in first.");
    const route = findRoute(pose, point);
    await this.page.evaluate((route) => window.walkProbe.follow(route), route);
  }

  /** A positive pitch looks up. */
  async face({ x, z }: FloorPoint, pitch = 0): Promise<string[]> {
    await this.page.evaluate(({ point, pitch }) => window.walkProbe.face(point, pitch), {
      point: { x, z },
      pitch,
    });
    return this.advance();
  }

  /** Walks to a play spot, sits down, and lets the camera settle. */
  async takeSeat(spotId: string): Promise<string[]> {
    const spot = PLAY_SPOTS.find(({ id }) => id === spotId);
    if (!spot) throw new Error(`There is no play spot "${spotId}".`);
    await this.walkTo(spot);
    await this.face({ x: spot.lx, z: spot.lz });
    return this.press("e", 1.5);
  }
}

function isFree({ x, z }: FloorPoint): boolean {
  const [freeX, freeZ] = resolveCollision(x, z, CASINO_WALK_SPACE, CLEARANCE);
  return freeX === x && freeZ === z;
}

/** Breadth first over a grid. It ends at the reachable cell that is nearest to the goal. */
function findRoute(from: FloorPoint, goal: FloorPoint): FloorPoint[] {
  interface Cell extends FloorPoint {
    previous?: Cell;
  }
  let nearest: Cell = { x: from.x, z: from.z };
  const queue = [nearest];
  const seen = new Set<string>();
  for (const cell of queue) {
    if (floorDistance(cell, goal) < floorDistance(nearest, goal)) nearest = cell;
    if (floorDistance(cell, goal) < GRID) break;
    for (const degrees of [0, 90, 180, 270, 45, 135, 225, 315]) {
      const angle = (degrees * Math.PI) / 180;
      const column = Math.round(cell.x / GRID + Math.cos(angle));
      const row = Math.round(cell.z / GRID + Math.sin(angle));
      if (seen.has(`${column} ${row}`)) continue;
      seen.add(`${column} ${row}`);
      const next = { x: column * GRID, z: row * GRID, previous: cell };
      if (isFree(next)) queue.push(next);
    }
  }
  const route: FloorPoint[] = [];
  for (let cell: Cell | undefined = nearest; cell; cell = cell.previous)
    route.unshift({ x: cell.x, z: cell.z });
  return route;
}

/** Runs in the page. */
function installWalkProbe(): void {
  const LOOK_PER_PX = { locked: 0.0022, dragged: 0.0035 };
  const LOOK_AHEAD = 0.4;
  const BRAKING_DISTANCE = 0.28;
  const MAX_FRAMES = 800;

  // The browser names the new holder some frames before it tells the walker, who turns by another rule from then on.
  let isLocked = false;
  document.addEventListener("pointerlockchange", () => {
    isLocked = document.pointerLockElement !== null;
  });

  const sendKey = (type: string, code: string, key: string) =>
    document.body.dispatchEvent(new KeyboardEvent(type, { code, key, bubbles: true }));
  const sendPointer = (type: string, init?: PointerEventInit) =>
    document
      .querySelector(".live-view-cinema canvas, .live-view-canvas:not(.is-away)")
      ?.dispatchEvent(new PointerEvent(type, { bubbles: true, ...init }));

  const probe: WalkProbe = {
    pose() {
      const { camera } = window.stageProbe;
      if (!camera) throw new Error("Nothing has been drawn yet.");
      const [backX = 0, backY = 0, backZ = 0] = camera.matrixWorld.elements.slice(8);
      const { x, y, z } = camera.position;
      return { x, y, z, yaw: Math.atan2(backX, backZ), pitch: -Math.asin(backY) };
    },
    face(point, pitch) {
      const now = probe.pose();
      const turn = now.yaw - Math.atan2(now.x - point.x, now.z - point.z);
      const [right, down] = [Math.atan2(Math.sin(turn), Math.cos(turn)), now.pitch - pitch];
      if (isLocked) {
        const { locked } = LOOK_PER_PX;
        sendPointer("pointermove", { movementX: right / locked, movementY: down / locked });
        return;
      }
      sendPointer("pointerdown");
      sendPointer("pointermove", {
        clientX: right / LOOK_PER_PX.dragged,
        clientY: down / LOOK_PER_PX.dragged,
      });
      sendPointer("pointerup");
    },
    follow(route) {
      const distanceTo = ({ x, z }: FloorPoint) => Math.hypot(x - probe.pose().x, z - probe.pose().z);
      sendKey("keydown", "KeyW", "w");
      for (let frame = 0; ; frame++) {
        while (route[0] && distanceTo(route[0]) < (route.length > 1 ? LOOK_AHEAD : BRAKING_DISTANCE))
          route.shift();
        if (!route[0]) break;
        if (frame > MAX_FRAMES) throw new Error(`Stuck at ${JSON.stringify(probe.pose())}`);
        probe.face(route[0], 0);
        window.stageProbe.advance(0.05);
      }
      sendKey("keyup", "KeyW", "w");
      window.stageProbe.advance(0.4);
    },
  };
  window.walkProbe = probe;
}
