/*
 * Builds the beer and vodka bottles, and supplies the lathe and clear glass that the cocktail
 * glasses use too. Both bottles go through bottleRig, which gives them the same poses and grip.
 * Only the vodka shows how much is left, since its glass is see-through; the beer has no
 * animation.
 */
import { CylinderGeometry, DoubleSide, Group, LatheGeometry, type Object3D, Vector2 } from "three";
import { meshAt } from "../../../kit/meshes/meshAt";
import { itemMaterial } from "../../materials/clubMaterial";
import { type ItemRig, itemPose, pixelTexture } from "./ItemRig";

/** Radius and height of each ring, from the bottom up. */
type Profile = readonly (readonly [radius: number, y: number])[];

/**
 * Sides of each round part. Bottle, label and cap share the number, which keeps their flat faces
 * alike.
 */
const SIDES = 10;
/** On a label, in pixels. A wider word is cut by the bottle's curve. */
const WORD_WIDTH = 20;
/** Below this share a drink isn't drawn. */
export const DREGS = 0.005;

// biome-ignore format: tables
const PROFILES = {
  beer: [[0, -0.05], [0.032, -0.05], [0.032, 0.06], [0.024, 0.082], [0.013, 0.1], [0.011, 0.15], [0, 0.15]],
  vodka: [[0, -0.05], [0.03, -0.05], [0.03, 0.075], [0.022, 0.09], [0.011, 0.1], [0.011, 0.14]],
} satisfies Record<string, Profile>;

export function createBeerRig(): ItemRig {
  const foil = itemMaterial("#e7c26a", { metal: 0.6, rough: 0.35 });
  return bottleRig(
    meshAt(lathe(PROFILES.beer), itemMaterial("#6b3a12", { rough: 0.22 })),
    label(0.033, "#f0dfae", "#9b1c1c", "LAGER"),
    meshAt(new CylinderGeometry(0.012, 0.0135, 0.034, SIDES), foil, 0, 0.134, 0),
  );
}

export function createVodkaRig(): ItemRig {
  // Moved up by half its height so that its foot is at the origin; scaling then lowers only the
  // top. At half level the column reaches from −0.046 to 0.0115.
  const column = new CylinderGeometry(0.026, 0.026, 0.115, SIDES).translate(0, 0.115 / 2, 0);
  const liquid = meshAt(column, itemMaterial("#7fb2d0", { rough: 0.5 }), 0, -0.046, 0);
  return {
    ...bottleRig(
      liquid,
      meshAt(lathe(PROFILES.vodka), clearGlass()),
      label(0.031, "#f7f5ef", "#c81e1e", "ВОДКА"),
      meshAt(new CylinderGeometry(0.0125, 0.0125, 0.018, SIDES), itemMaterial("#c81e1e"), 0, 0.134, 0),
    ),
    animate({ level }) {
      // Kept above zero, since a scale of 0 would flatten the mesh and leave its matrix without an
      // inverse.
      liquid.scale.y = Math.max(0.001, level.vodka);
      liquid.visible = level.vodka >= DREGS;
    },
  };
}

export function lathe(profile: Profile): LatheGeometry {
  return new LatheGeometry(
    profile.map(([radius, y]) => new Vector2(radius, y)),
    SIDES,
  );
}

/**
 * Gives a new material on each call. It writes no depth, so the glass can't hide a drink drawn
 * after it, and a single pass draws both sides at once.
 */
export function clearGlass() {
  const look = {
    transparent: true,
    opacity: 0.2,
    depthWrite: false,
    side: DoubleSide,
    forceSinglePass: true,
  };
  return Object.assign(itemMaterial("#9dbccb", { rough: 0.2 }), look);
}

function bottleRig(...parts: Object3D[]): ItemRig {
  return {
    obj: new Group().add(...parts),
    axis: "y",
    rest: itemPose([0.21, -0.23, -0.46], [-0.08, 1, 0.06], [-0.3, 0.3, -0.9]),
    up: itemPose([0.02, -0.07, -0.24], [-0.03, -0.42, 0.9], [-0.35, 0.85, -0.4]),
    grip: { right: 0.042, down: 0, back: 0.006, roll: 1.35 },
  };
}

/**
 * The radius is a millimetre more than the bottle's, which keeps the paper from sinking into the
 * glass.
 */
function label(radius: number, paper: string, accent: string, word: string) {
  const map = pixelTexture(64, 32, (context) => {
    context.fillStyle = paper;
    context.fillRect(0, 0, 64, 32);
    context.fillStyle = accent;
    for (const row of [3, 27]) context.fillRect(0, row, 64, 2);
    context.textAlign = "center";
    context.textBaseline = "middle";
    // Centred on the two halves of the texture, so the prints sit on opposite sides of the bottle.
    for (const x of [16, 48]) {
      context.font = "bold 7px monospace";
      context.fillText("TAVREK", x, 10, WORD_WIDTH);
      context.font = "bold 11px sans-serif";
      // The last argument is a maximum width: a longer word is squeezed to 20 pixels, not cut.
      context.fillText(word, x, 19, WORD_WIDTH);
    }
  });
  // One of the two prints faces the eye.
  const band = new CylinderGeometry(radius, radius, 0.05, SIDES, 1, true).rotateY(-Math.PI / 2 - 0.35);
  return meshAt(band, itemMaterial("#ffffff", { map }), 0, 0.03, 0);
}
