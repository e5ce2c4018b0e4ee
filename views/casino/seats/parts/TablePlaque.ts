/*
 * Makes a flat box with a painted, glowing label on top that acts as a table button. `place` sets
 * the position and remembers the resting height; `set`, meant to run every frame, eases the glow
 * and sinks the plaque while it is hovered and enabled. The caller does the hit test and passes in
 * the result.
 */
import { BoxGeometry, Group, Mesh, MeshStandardMaterial, PlaneGeometry } from "three";
import { drawText } from "#ui/kit/canvas/text";
import { lerp } from "../../../kit/math";
import { meshAt } from "../../../kit/meshes/meshAt";
import { makePaintedTexture } from "../../../kit/stage/paintedTexture";
import { hudFont } from "../../hud/hudText";

const THICKNESS = 0.012;
const PRESSED_DEPTH = 0.006;
const GLOW = { disabled: 0.08, enabled: 0.75, hovered: 1.6 };

/** A lit label that lies on a table and serves as a button. */
export class TablePlaque {
  readonly mesh = new Group();
  readonly #face: MeshStandardMaterial;
  readonly #sides: MeshStandardMaterial;
  #restY = 0;

  constructor(label: string, color: string, width = 0.15, depth = 0.058) {
    const map = makePaintedTexture(256, 100, (context, w, h) => {
      Object.assign(context, { fillStyle: "#0b0810", strokeStyle: color, lineWidth: 8 });
      context.fillRect(0, 0, w, h);
      context.strokeRect(6, 6, w - 12, h - 12);
      // Labels of more than six characters get a smaller font to fit the fixed canvas.
      const size = label.length > 6 ? 42 : 50;
      drawText(context, label, w / 2, h / 2 + 3, {
        font: hudFont(size, 800),
        color: "#ffffff",
        align: "center",
      });
    });
    this.#face = new MeshStandardMaterial({
      map,
      // Dim, so that the lamps above can't make a disabled plaque look lit.
      color: "#383838",
      emissive: "#ffffff",
      emissiveMap: map,
      emissiveIntensity: GLOW.disabled,
    });
    this.#sides = new MeshStandardMaterial({ color: "#202020", emissive: color });
    // The face floats 0.5 mm above the box, or the two coplanar surfaces would flicker.
    this.mesh.add(
      new Mesh(new BoxGeometry(width, THICKNESS, depth), this.#sides),
      meshAt(new PlaneGeometry(width, depth).rotateX(-Math.PI / 2), this.#face, 0, THICKNESS / 2 + 0.0005, 0),
    );
  }

  /** At a yaw of 0 it reads from +z. */
  place(x: number, y: number, z: number, yaw = 0): this {
    this.mesh.position.set(x, y, z);
    this.mesh.rotation.y = yaw;
    this.#restY = y;
    return this;
  }

  set(isEnabled: boolean, isHovered: boolean, dt: number, time: number): void {
    // A disabled plaque ignores hovering: it neither sinks nor brightens.
    const isPressed = isEnabled && isHovered;
    const restingGlow = isEnabled ? GLOW.enabled : GLOW.disabled;
    const glow = isPressed ? GLOW.hovered + 0.2 * Math.sin(10 * time) : restingGlow;
    // The clamp keeps a long frame from overshooting: a `dt` of 0.05 covers 0.6 of the way, and
    // anything over 1/12 s lands on the goal.
    this.#face.emissiveIntensity = lerp(this.#face.emissiveIntensity, glow, Math.min(1, 12 * dt));
    this.#sides.emissiveIntensity = this.#face.emissiveIntensity / 2;
    // Measured from the resting height, not the current one, so that repeated calls don't sink it
    // further.
    this.mesh.position.y = this.#restY - (isPressed ? PRESSED_DEPTH : 0);
  }
}
