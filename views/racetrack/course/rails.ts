/*
 * Builds both rails as one mesh. Each rail is a tube along a curve through sampled track points,
 * with posts below it, and all of it is merged into one batch under one material.
 */
import { CatmullRomCurve3, Mesh, MeshStandardMaterial, TubeGeometry, Vector3 } from "three";
import { VertexColorBatch } from "../../kit/meshes/VertexColorBatch";
import { GATE_X, gateDistance, lapLength, RAIL_GAP_X, TW, trackPoint } from "./courseGeometry";

const COLOR = "#F1F5F9";
const HEIGHT = 0.46;
const POINT_COUNT = 220;
const POST_SPACING = 1.1;

/** The gap of a rail has its middle at `RAIL_GAP_X`. */
const RAILS = [
  { offset: -0.08, gap: 0 },
  { offset: TW + 0.08, gap: 1.8 },
];

export function buildRails(): Mesh {
  const batch = new VertexColorBatch();
  for (const rail of RAILS) buildRail(batch, rail);
  const look = { color: COLOR, roughness: 0.4, metalness: 0.1, emissive: "#CBD5E1", emissiveIntensity: 0.16 };
  return new Mesh(batch.build(), new MeshStandardMaterial(look));
}

function buildRail(batch: VertexColorBatch, { offset, gap }: (typeof RAILS)[number]): void {
  const isLoop = gap === 0;
  // Steps back from the gate to the middle of the gap, then half a gap forward. The outer rail so
  // starts 0.9 past the middle and ends 0.9 short of it.
  const start = gateDistance(offset) - (GATE_X - RAIL_GAP_X) + gap / 2;
  const length = lapLength(offset) - gap;
  const spread = (count: number) =>
    Array.from({ length: count }, (_, index) => {
      const point = new Vector3();
      // A loop must not repeat its first point, so it stops one step short; an open rail has to
      // reach its end.
      trackPoint(start + (length * index) / (isLoop ? count : count - 1), offset, point);
      return point.setY(HEIGHT);
    });

  const path = new CatmullRomCurve3(spread(POINT_COUNT), isLoop);
  batch.add(COLOR, new TubeGeometry(path, POINT_COUNT, 0.045, 6, isLoop));
  for (const { x, z } of spread(Math.round(length / POST_SPACING))) {
    batch.rod(COLOR, { from: [x, 0, z], to: [x, HEIGHT, z], radius: 0.03 });
  }
}
