/*
 * Models a low-poly horse and its jockey from rods, balls and boxes, listed as data and merged by
 * `build` into one geometry for each of the body, a leg, the silks and the cap. They are separate
 * because each is drawn with a color or movement of its own. Body, silks and cap share one set of
 * coordinates and are placed by the same matrix, so pieces that touch across the lists have to be
 * moved together.
 */
import { type BufferGeometry, Color, SphereGeometry, type Vector3Tuple } from "three";
import { type Placement, type Rod, VertexColorBatch } from "../../kit/meshes/VertexColorBatch";

// The horse faces +x and stands on y = 0. Each piece has a grey shade, which multiplies the color of its instance.

type Shape =
  { rod: Rod } | { ball: Placement } | { box: Vector3Tuple; at: Vector3Tuple; turn?: Vector3Tuple };
/**
 * A piece without a shade counts as 1 and shows the full color of its instance.
 */
type Piece = Shape & { shade?: number };

/**
 * Has a radius of 1, so that a piece's scale gives its half-widths: the quarters, 0.17 high at y =
 * 0.625, reach from 0.455 to 0.795.
 */
const BALL = new SphereGeometry(1, 8, 6);
const MANE = 0.22;

/**
 * Mirrors a piece across the plane z = 0. Its z must be multiplied by the side, and so must a turn
 * about x, or both flaps of the saddle would lean the same way.
 */
const onBothSides = (piece: (side: number) => Piece): Piece[] => [piece(-1), piece(1)];

/**
 * The dark shades hardly let the coat through: an eye at 0.02 is close to black on any horse.
 */
const BODY: Piece[] = [
  // Quarters, barrel and chest.
  { ball: { at: [-0.25, 0.625, 0], scale: [0.2, 0.17, 0.145] } },
  {
    rod: {
      from: [-0.24, 0.635, 0],
      to: [0.22, 0.605, 0],
      radius: 0.13,
      endRadius: 0.16,
      sides: 8,
      depthScale: 0.8,
    },
  },
  { ball: { at: [0.23, 0.61, 0], scale: [0.17, 0.18, 0.14] } },
  // Neck, cheek and face.
  { rod: { from: [0.25, 0.64, 0], to: [0.55, 0.95, 0], radius: 0.145, endRadius: 0.068, depthScale: 0.7 } },
  { ball: { at: [0.575, 0.94, 0], scale: [0.088, 0.082, 0.062] } },
  { rod: { from: [0.58, 0.95, 0], to: [0.75, 0.82, 0], radius: 0.07, endRadius: 0.042, depthScale: 0.8 } },
  { shade: 0.45, ball: { at: [0.752, 0.818, 0], scale: [0.046, 0.044, 0.038] } },
  ...onBothSides((side) => ({
    shade: 0.02,
    ball: { at: [0.625, 0.952, side * 0.046], scale: [0.014, 0.014, 0.012] },
  })),
  // Ears.
  ...onBothSides((side) => ({
    shade: 0.8,
    rod: {
      from: [0.545, 0.99, side * 0.03],
      to: [0.535, 1.1, side * 0.048],
      radius: 0.024,
      endRadius: 0.003,
      sides: 4,
    },
  })),
  // Mane and tail.
  {
    shade: MANE,
    rod: { from: [0.19, 0.76, 0], to: [0.52, 0.995, 0], radius: 0.06, endRadius: 0.042, depthScale: 0.4 },
  },
  {
    shade: MANE,
    rod: { from: [-0.41, 0.71, 0], to: [-0.58, 0.69, 0], radius: 0.022, endRadius: 0.058, depthScale: 0.7 },
  },
  {
    shade: MANE,
    rod: { from: [-0.565, 0.697, 0], to: [-0.8, 0.54, 0], radius: 0.058, endRadius: 0.008, depthScale: 0.7 },
  },
  // Saddle flaps, and the jockey's boots on them.
  ...onBothSides((side) => ({
    shade: 0.12,
    box: [0.11, 0.13, 0.016],
    at: [0.07, 0.72, side * 0.118],
    turn: [side * -0.35, 0, 0],
  })),
  ...onBothSides((side) => ({
    shade: 0.03,
    rod: { from: [0.12, 0.83, side * 0.105], to: [0.04, 0.68, side * 0.15], radius: 0.03, endRadius: 0.024 },
  })),
];

/** Hangs from its origin. */
const LEG: Piece[] = [
  { rod: { from: [0, 0.08, 0], to: [0.012, -0.23, 0], radius: 0.075, endRadius: 0.032, depthScale: 0.72 } },
  { rod: { from: [0.012, -0.22, 0], to: [-0.004, -0.46, 0], radius: 0.03, endRadius: 0.022 } },
  { shade: 0.15, rod: { from: [-0.004, -0.45, 0], to: [0.004, -0.51, 0], radius: 0.028, endRadius: 0.038 } },
];

/**
 * The thighs end at about (0.125, 0.825), where the boots in `BODY` begin. The upper and lower
 * arms overlap by 0.01 in x, which leaves no gap at the elbow.
 */
const SILKS: Piece[] = [
  // Crouched over the withers.
  { ball: { at: [0.06, 0.975, 0], turn: [0, 0, 0.25], scale: [0.17, 0.08, 0.095] } },
  ...onBothSides((side) => ({
    rod: {
      from: [-0.06, 0.94, side * 0.045],
      to: [0.125, 0.825, side * 0.105],
      radius: 0.052,
      endRadius: 0.032,
    },
  })),
  ...onBothSides((side) => ({
    shade: 0.9,
    rod: { from: [0.16, 1, side * 0.07], to: [0.23, 0.9, side * 0.1], radius: 0.03, endRadius: 0.025 },
  })),
  ...onBothSides((side) => ({
    shade: 0.9,
    rod: { from: [0.22, 0.905, side * 0.1], to: [0.37, 0.885, side * 0.05], radius: 0.025, endRadius: 0.02 },
  })),
];

/**
 * Holds the saddle cloths as well, because they take the cap's color and so can share its layer.
 */
const CAP: Piece[] = [
  { ball: { at: [0.245, 1.07, 0], scale: [0.068, 0.064, 0.064] } },
  { shade: 0.6, box: [0.08, 0.014, 0.08], at: [0.315, 1.062, 0], turn: [0, 0, -0.12] },
  // Saddle cloths: over the back and down the flanks.
  ...onBothSides((side) => ({
    box: [0.24, 0.13, 0.012],
    at: [-0.02, 0.655, side * 0.126],
    turn: [side * -0.2, 0, 0],
  })),
  ...onBothSides((side) => ({
    box: [0.24, 0.135, 0.012],
    at: [-0.02, 0.751, side * 0.058],
    turn: [side * -1.02, 0, 0],
  })),
];

export const buildHorseBody = () => build(BODY);
/**
 * One leg serves for all four. It reaches down to -0.51, which matches the mounts at heights of
 * 0.5 and 0.52 in `HerdMesh`: a change of length has to be made in both places.
 */
export const buildLegGeometry = () => build(LEG);
export const buildSilksGeometry = () => build(SILKS);
export const buildCapGeometry = () => build(CAP);

function build(pieces: Piece[]): BufferGeometry | undefined {
  const batch = new VertexColorBatch();
  for (const piece of pieces) {
    // Sets the three components directly, without a conversion from sRGB, so the shade is a plain
    // factor. With `??`, a shade of 0 would stay black.
    const grey = new Color().setScalar(piece.shade ?? 1);
    if ("rod" in piece) batch.rod(grey, piece.rod);
    else if ("ball" in piece) batch.add(grey, BALL, piece.ball);
    else batch.box(grey, piece.box, piece.at, piece.turn);
  }
  return batch.build();
}
