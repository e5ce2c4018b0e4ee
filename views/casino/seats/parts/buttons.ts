/*
 * Makes round buttons for chips and slot machines. Both makers paint a square face texture through
 * `faceTexture`, with their own rim decoration between background and label, and hand it to
 * `roundButton`, which wraps it on a short cylinder. The glow starts at 0, so a button stays unlit
 * until its user raises the intensity.
 */
import { CylinderGeometry, Mesh, MeshStandardMaterial, type Texture } from "three";
import { fillDisc, strokeCircle } from "#ui/kit/canvas/shapes";
import { drawText } from "#ui/kit/canvas/text";
import { paintedTexture } from "../../../kit/stage/paintedTexture";
import { chipColor } from "../../games/stakes";
import { hudFont } from "../../hud/hudText";
import { CHIP_BUTTON } from "../../plan/measures";

/** It glows by its material's `emissiveIntensity`. */
export type RoundButton = Mesh<CylinderGeometry, MeshStandardMaterial>;

const FACE_PX = 128;
const MIDDLE_PX = FACE_PX / 2;

export function makeChipButton(value: number): RoundButton {
  const map = faceTexture(chipColor(value), String(value), 42, (context) => {
    context.fillStyle = "rgba(255, 255, 255, 0.85)";
    for (let mark = 0; mark < 8; mark++) {
      const angle = (mark * Math.PI) / 4;
      // The marks are centred about 54 px from the middle, which keeps them within the 64 px
      // radius that the cap shows.
      const [x, y] = [Math.cos(angle) * 0.42 * FACE_PX, Math.sin(angle) * 0.42 * FACE_PX];
      context.fillRect(MIDDLE_PX + x - 5, MIDDLE_PX + y - 5, 10, 10);
    }
  });
  return roundButton(CHIP_BUTTON.radius, CHIP_BUTTON.thickness, map, 0.4);
}

export function makeSlotButton(label: string, color: string): RoundButton {
  // Labels of more than three characters get the smaller font.
  const map = faceTexture(color, label, label.length > 3 ? 30 : 36, (context) => {
    Object.assign(context, { strokeStyle: "rgba(255, 255, 255, 0.75)", lineWidth: 6 });
    strokeCircle(context, MIDDLE_PX, MIDDLE_PX, MIDDLE_PX - 6);
  });
  return roundButton(0.045, 0.024, map, 0.9);
}

/** The face reads upright from +z. */
function roundButton(radius: number, height: number, map: Texture, roughness: number): RoundButton {
  const segments = 16;
  // A cylinder's cap has its texture turned by a quarter, which this rotation undoes.
  const geometry = new CylinderGeometry(radius, radius, height, segments).rotateY(Math.PI / 2);
  // The side, whose vertices come first, takes the plain color from a corner of the face.
  const uv = geometry.getAttribute("uv");
  // With one height segment the side has two rings of `segments + 1` vertices, here 34; the caps
  // after them keep their mapping.
  for (let vertex = 0; vertex < 2 * (segments + 1); vertex++) uv.setXY(vertex, 0, 0);
  // The map also serves as emissive map, so the face glows in its own colors.
  const glow = { emissive: "#ffffff", emissiveMap: map, emissiveIntensity: 0 };
  return new Mesh(geometry, new MeshStandardMaterial({ map, roughness, ...glow }));
}

function faceTexture(
  color: string,
  label: string,
  labelPx: number,
  paintRim: (context: CanvasRenderingContext2D) => void,
): Texture {
  return paintedTexture(FACE_PX, FACE_PX, (context) => {
    // The radius is the full canvas side, so the disc covers the corners too, and the side of the
    // button finds its color there.
    fillDisc(context, MIDDLE_PX, MIDDLE_PX, FACE_PX, color);
    paintRim(context);
    drawText(context, label, MIDDLE_PX, MIDDLE_PX + 2, {
      font: hudFont(labelPx, 800),
      color: "#ffffff",
      align: "center",
    });
  });
}
