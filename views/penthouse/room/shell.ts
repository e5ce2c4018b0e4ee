/*
 * Adds the room's fixed surfaces to the `RoomParts` that the caller passes in and returns nothing.
 * `addShell` also adds the glass walls, while the ceiling strips and the elevator are separate
 * calls. Flat pictures become panels and solid parts become boxes, which are placed by their
 * centre. The canvas painters use fixed pixel sizes that must match those given to
 * `makePaintedTexture`.
 */
import { AdditiveBlending, Color, MeshBasicMaterial, MeshStandardMaterial } from "three";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { neonSignTexture } from "../../kit/particles/neonSignTexture";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { ELEVATOR_DOOR, PANES, ROOM_BOX } from "../layout";
import { buildFloorMaterial } from "./buildFloorMaterial";
import type { RoomParts } from "./RoomParts";

const { x0, x1, z0, z1, h } = ROOM_BOX;
const LENGTH = x1 - x0;
const DEPTH = z1 - z0;
/**
 * Only z has a computed middle. Parts of full length are centred on x = 0, so they fit only while
 * `x0` equals −`x1`.
 */
const MIDDLE_Z = (z0 + z1) / 2;
/** Of sixteen slats. */
const WOOD_TILE = 1.6;
const FRAME_COLOR = "#0c0d11";
/** Stands in for the light of the video wall on the wood around it. */
const SCREEN_GLOW = new Color(0.4, 0.42, 0.5);
/**
 * Components above 1 are brighter than a hex colour string could say.
 */
const BACKLIGHT_COLOR = new Color(0.1, 1.1, 1.6);
const COVE_COLOR = new Color(0.62, 0.32, 1.15);
const STRIP_ZS = [-5.6, -3, -0.4, 2.2];

/** Floor, ceiling, the two glass walls, the wooden wall and the back wall with its neon sign. */
export function addShell(parts: RoomParts): void {
  parts.panel(buildFloorMaterial(), {
    size: [LENGTH, DEPTH],
    at: [0, 0, MIDDLE_Z],
    side: "floor",
  });
  // Half the thickness is added to the height, so the underside lies exactly at `h`.
  parts.matte.box("#0d0f13", [LENGTH, 0.1, DEPTH], [0, h + 0.05, MIDDLE_Z]);
  addGlass(parts);

  // One picture covers 1.6 of the wall's depth, so each of its sixteen slats is 0.1 wide.
  const wood = makePaintedTexture(512, 256, paintSlats, [DEPTH / WOOD_TILE, 1]);
  parts.panel(
    new MeshStandardMaterial({ map: wood, roughness: 0.6, emissiveMap: wood, emissive: SCREEN_GLOW }),
    {
      size: [DEPTH, h],
      at: [x1, h / 2, MIDDLE_Z],
      side: "right",
    },
  );
  parts.matte.box("#050608", [0.04, 2.88, 9.66], [12.97, 2.53, -2.18]);
  // Larger than the dark box by 0.08 both ways and set 0.025 further back, so just a rim of 0.04
  // shines out around it.
  parts.glowing.box(BACKLIGHT_COLOR, [0.02, 2.96, 9.74], [12.985, 2.53, -2.18]);

  parts.matte.box("#15161a", [LENGTH, h, 0.1], [0, h / 2, z1 + 0.05]);
  const neon = neonSignTexture("TAVREK", "#22D3EE", 1024, 256, "PENTHOUSE");
  // Additive blending lets black parts of the picture add nothing to the wall. The panel is 4 : 1
  // like the texture, which keeps the letters in proportion.
  parts.panel(new MeshBasicMaterial({ map: neon, blending: AdditiveBlending, transparent: true }), {
    size: [4.2, 1.05],
    at: [-2, 2.7, z1 - 0.02],
    side: "back",
  });
}

export function addCeilingStrips(parts: RoomParts, material: MeshBasicMaterial): void {
  // Hung 0.02 below the ceiling, as two surfaces in one plane would flicker.
  for (const z of STRIP_ZS)
    parts.panel(material, { size: [18, 0.06], at: [-1, h - 0.02, z], side: "ceiling" });
}

export function addElevator(parts: RoomParts): void {
  const { x0: left, x1: right, h: height } = ELEVATOR_DOOR;
  const middle = (left + right) / 2;
  const z = z1 - 0.03;
  // Leaves and posts sit at fixed offsets that suit a door 1.6 wide: the leaves end at 0.794 from
  // the middle and the posts begin at 0.8. Only the beam above follows the door's width.
  for (const side of [-1, 1]) {
    parts.glossy.box("#9aa1ab", [0.788, height, 0.02], [middle + 0.4 * side, height / 2, z]);
    parts.glossy.box(FRAME_COLOR, [0.12, height, 0.1], [middle + 0.86 * side, height / 2, z]);
  }
  parts.glossy.box(FRAME_COLOR, [right - left + 0.24, 0.12, 0.1], [middle, height + 0.06, z]);
  const sign = makePaintedTexture(512, 128, paintExitSign);
  parts.panel(new MeshBasicMaterial({ map: sign }), {
    size: [1.2, 0.3],
    at: [middle, 2.86, z],
    side: "back",
  });
}

function addGlass(parts: RoomParts): void {
  const { glossy, glowing } = parts;
  const glass = new MeshBasicMaterial({
    color: "#a8c0e8",
    opacity: 0.012,
    transparent: true,
    depthWrite: false,
  });
  parts.panel(glass, { size: [LENGTH, h], at: [0, h / 2, z0], side: "front" });
  parts.panel(glass, { size: [DEPTH, h], at: [x0, h / 2, MIDDLE_Z], side: "left" });
  // `<=` because n panes need n + 1 posts.
  for (let post = 0; post <= PANES.front; post++) {
    glossy.box(FRAME_COLOR, [0.08, h, 0.12], [x0 + (post * LENGTH) / PANES.front, h / 2, z0]);
  }
  for (let post = 0; post <= PANES.left; post++) {
    glossy.box(FRAME_COLOR, [0.12, h, 0.08], [x0, h / 2, z0 + (post * DEPTH) / PANES.left]);
  }
  for (const y of [0.04, 4.38]) {
    glossy.box(FRAME_COLOR, [LENGTH, 0.08, 0.14], [0, y, z0]);
    glossy.box(FRAME_COLOR, [0.14, 0.08, DEPTH], [x0, y, MIDDLE_Z]);
  }
  glowing.box(COVE_COLOR, [LENGTH, 0.03, 0.03], [0, 4.36, z0 + 0.12]);
  glowing.box(COVE_COLOR, [0.03, 0.03, DEPTH], [x0 + 0.12, 4.36, MIDDLE_Z]);
}

function paintSlats(context: CanvasRenderingContext2D): void {
  context.fillStyle = "#120c08";
  context.fillRect(0, 0, 512, 256);
  // 26 pixels of wood and 6 of dark gap. 512 is a multiple of 32, so the tiles join without a
  // seam.
  for (let left = 0; left < 512; left += 32) {
    const shading = context.createLinearGradient(left, 0, left + 26, 0);
    shading.addColorStop(0, "#3b2416");
    shading.addColorStop(0.5, "#4a2e1c");
    shading.addColorStop(1, "#2e1c11");
    context.fillStyle = shading;
    context.fillRect(left, 0, 26, 256);
  }
}

function paintExitSign(context: CanvasRenderingContext2D): void {
  context.fillStyle = "#07050b";
  context.fillRect(0, 0, 512, 128);
  context.font = fontSpec(700, 48, FONT_DISPLAY);
  context.fillStyle = "#C4B5FD";
  context.textAlign = "center";
  context.textBaseline = "middle";
  context.fillText("▼ ELEVATOR · EXIT", 256, 66, 480);
}
