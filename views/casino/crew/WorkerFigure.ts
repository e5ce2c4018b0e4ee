/*
 * Assembles a worker's body, tool and hold point, and keeps track of the one item it carries.
 * Picking up hides the tool and hangs the item on the rig; dropping takes the item out of the
 * scene and shows the tool again. Show must run every frame, as it applies the pose and moves the
 * carried item.
 */
import { Group, Mesh, type Object3D } from "three";
import type { CrewKit } from "../../kit/crew/CrewKit";
import { type CrewStyle, FUR_COLORS } from "../../kit/crew/crewStyles";
import { addParts, type FigurePart, newRigParts, shadowMesh } from "../../kit/crew/figureParts";
import { mergeRigParts } from "../../kit/meshes/mergeMeshes";
import { buildCharacter, mergeCharacter } from "./buildCharacter";
import type { Carry, CrewPose } from "./CrewPose";

/**
 * Measured in the rig's space, so a carried item follows the sway of the body.
 */
const HOLD_POINTS: Record<Carry, [x: number, y: number, z: number]> = {
  front: [0, 0.7, 0.36],
  overhead: [0, 1.62, 0.05],
};
const CARRIED_TURN_RATE = 1.2;

const TOOLS: Record<Exclude<CrewStyle["tool"], "none">, { tilt: number; parts: FigurePart[] }> = {
  slip: {
    tilt: -0.5,
    parts: [
      { shape: "slip", color: "#3b2a5a" },
      { shape: "slip", color: "#F5F5F4", scale: [0.8, 0.82, 1.2] },
    ],
  },
  tablet: { tilt: -0.9, parts: [] },
  cards: {
    tilt: 0,
    parts: [
      { shape: "deck", color: "#b91c1c" },
      { shape: "deck", color: "#F5F5F4", at: [0, 0.026, 0], scale: [0.9, 0.1, 0.9] },
    ],
  },
  rake: {
    tilt: 0.85,
    parts: [
      { shape: "handle", color: "#C79A45", at: [0, 0, 0.2], turn: [Math.PI / 2, 0, 0] },
      { shape: "paddle", color: "#3a2216", at: [0, 0, 0.55], turn: [Math.PI / 2, 0, 0] },
    ],
  },
};

/** The meshes of a crew worker, and what it has in its hands. */
export class WorkerFigure {
  readonly parts = newRigParts();
  readonly ember: Mesh | null;
  carrying: Object3D | null = null;
  carry: Carry | null = null;
  readonly #holdPoint = new Group();
  readonly #tool: Group;
  readonly #kit: CrewKit;

  /** The worker's id picks its fur and whether it smokes. */
  constructor(kit: CrewKit, style: CrewStyle, id: number, castsShadow: boolean) {
    this.#kit = kit;
    const { group, rig, head, armR } = this.parts;
    // Worker 3 gets fur number 16 modulo the size of the palette and, being odd, a cigarette.
    this.ember = buildCharacter(kit, this.parts, style, {
      fur: FUR_COLORS[(5 * id + 1) % FUR_COLORS.length] ?? FUR_COLORS[0],
      smoke: id % 2 === 1 ? "cig" : "none",
      emberMat: kit.embers[id % kit.embers.length] ?? kit.embers[0],
    }).ember;
    // Tool, hold point and ember are added after this merge, so they can still be hidden, moved or
    // lit by themselves.
    mergeCharacter(kit, this.parts, castsShadow);
    this.#tool = buildTool(kit, style.tool);
    armR.add(this.#tool);
    rig.add(this.#holdPoint);
    if (this.ember) head.add(this.ember);
    if (!castsShadow) group.traverse((part) => Object.assign(part, { castShadow: false }));
  }

  pickUp(item: Object3D, carry: Carry): void {
    // An item still in hand leaves the scene here, and its reference is not passed on. Whoever
    // wants to place it must call drop first.
    this.drop();
    item.position.set(0, 0, 0);
    item.rotation.set(0, 0, 0);
    // Adding returns the hold point, so it is the hold point that moves. The item stays at its own
    // origin, where show turns and bobs it.
    this.#holdPoint.add(item).position.set(...HOLD_POINTS[carry]);
    this.#tool.visible = false;
    this.carrying = item;
    this.carry = carry;
  }

  drop(): Object3D | null {
    const item = this.carrying;
    if (!item) return null;
    // Read while the item still hangs on the rig. Once detached, it can be added to a parent
    // without a transform and appear where it was let go. Its rotation is not converted.
    item.position.copy(item.getWorldPosition(item.position.clone()));
    this.#tool.visible = true;
    this.carrying = this.carry = null;
    return item.removeFromParent();
  }

  show(pose: CrewPose, dt: number): void {
    pose.applyTo(this.parts);
    if (!this.carrying) return;
    this.carrying.rotation.y += CARRIED_TURN_RATE * dt;
    this.carrying.position.y = 0.02 * Math.sin(0.5 * pose.phase);
  }

  /** The materials and the unmerged shapes belong to the kit. */
  dispose(): void {
    // Comes first, or the walk below would also free the geometry of the carried item.
    this.drop();
    const shared = new Set<unknown>(Object.values(this.#kit.g));
    this.parts.group.removeFromParent().traverse((part) => {
      if (part instanceof Mesh && !shared.has(part.geometry)) part.geometry.dispose();
    });
  }
}

function buildTool(kit: CrewKit, kind: CrewStyle["tool"]): Group {
  const tool = new Group();
  // An empty group spares pickUp and drop a null check.
  if (kind === "none") return tool;
  tool.position.set(0, -0.3, 0.08);
  tool.rotation.x = TOOLS[kind].tilt;
  addParts(kit, tool, TOOLS[kind].parts);
  mergeRigParts(tool, kit.skinMat, false);
  if (kind === "tablet") {
    // Joins after the merge, so the tablet keeps its glowing material.
    tool.add(shadowMesh(kit.g.tablet, kit.mat("#0F172A", { emissive: "#2DD4BF", ei: 0.35 }), false));
  }
  return tool;
}
