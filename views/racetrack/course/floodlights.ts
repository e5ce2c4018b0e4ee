/*
 * Raises four floodlight towers and the faint beams that fall from them. Masts, heads and lamps go
 * into the shared scenery batches, while the beams become one additive mesh with its own shader.
 * `headFrame` ties the two together: lamps and cone are laid out along −z in the same frame, so
 * both follow a tower's `aim`. The ground shader reads `TOWERS` as well, to paint light where the
 * beams land.
 */
import { AdditiveBlending, CylinderGeometry, Matrix4, Mesh, ShaderMaterial, Vector3 } from "three";
import { VertexColorBatch } from "../../kit/meshes/VertexColorBatch";
import { lit, PAINT, type Scenery } from "./scenery";

export const TOWERS = [
  { x: -15.8, z: -11.6, aim: { x: -9.5, z: -3.5 } },
  { x: 16.2, z: -11.6, aim: { x: 9.5, z: -3.5 } },
  { x: -16.2, z: 10.6, aim: { x: -9.5, z: 4.5 } },
  { x: 15.6, z: 10.8, aim: { x: 9.5, z: 4.5 } },
];

const MAST_HEIGHT = 11;
/**
 * Keep a decimal point in this number: it is pasted into the vertex shader as it prints, and GLSL
 * doesn't divide a float by an integer literal.
 */
const HEAD_HEIGHT = 11.6;
const NEAR_TOWER_COLOR = "#222D31";
const CONE_RADIUS = 5.2;
const UP = new Vector3(0, 1, 0);

const CONE_VERTEX_SHADER = /* glsl */ `
  attribute vec3 color;
  varying vec3 tint;
  varying vec3 facing;
  varying vec3 toEye;
  varying float height;
  void main() {
    vec4 seen = modelViewMatrix * vec4(position, 1.0);
    tint = color;
    facing = normalMatrix * normal;
    toEye = -seen.xyz;
    height = position.y / ${HEAD_HEIGHT};
    gl_Position = projectionMatrix * seen;
  }`;

/**
 * Brightest where the cone's wall faces the eye and gone at its outline, so no hard edge shows. It
 * also fades downward: halfway up, `rise` squared leaves a quarter of the peak alpha of 0.1.
 */
const CONE_FRAGMENT_SHADER = /* glsl */ `
  varying vec3 tint;
  varying vec3 facing;
  varying vec3 toEye;
  varying float height;
  void main() {
    float thickness = abs(dot(normalize(facing), normalize(toEye)));
    float rise = clamp(height, 0.0, 1.0);
    gl_FragColor = vec4(tint, 0.1 * rise * rise * thickness * thickness);
  }`;

export function addTowers({ solid, glow }: Scenery): void {
  const lamp = new CylinderGeometry(0.17, 0.17, 0.06, 8).rotateX(Math.PI / 2);
  for (const tower of TOWERS) {
    const { x, z } = tower;
    solid.box(PAINT.darkSteel, [0.8, 0.3, 0.8], [x, 0.15, z]);
    // The near towers stand between camera and course, where they must sink into the night.
    const paint = z > 0 ? NEAR_TOWER_COLOR : PAINT.steel;
    solid.rod(paint, { from: [x, 0, z], to: [x, MAST_HEIGHT, z], radius: 0.15, endRadius: 0.07 });
    const head = headFrame(tower);
    solid.within(head, () => solid.box(paint, [1.9, 1.45, 0.2], [0, 0, 0]));
    solid.rod(paint, { from: [x, MAST_HEIGHT, z], to: [x, HEAD_HEIGHT - 0.05, z], radius: 0.08 });
    glow.within(head, () => {
      for (let index = 0; index < 12; index++) {
        // Four columns by three rows, centred on the head: lamp 5 gets column -0.5 and row 0.
        const [column, row] = [(index % 4) - 1.5, Math.floor(index / 4) - 1];
        glow.add(lit(PAINT.lamp, 3), lamp, { at: [column * 0.44, row * 0.44, -0.16] });
      }
    });
  }
}

export function buildLightCones(): Mesh {
  const batch = new VertexColorBatch();
  for (const tower of TOWERS) {
    const length = Math.hypot(tower.aim.x - tower.x, HEAD_HEIGHT, tower.aim.z - tower.z);
    // The narrow end is moved to the origin, with the cone hanging down −y; the quarter turn below
    // swings it to −z, toward the aim.
    const cone = new CylinderGeometry(0.6, CONE_RADIUS, length, 32, 6, true).translate(0, -length / 2, 0);
    batch.addM(PAINT.lamp, cone.rotateX(Math.PI / 2), headFrame(tower));
  }
  const material = new ShaderMaterial({
    vertexShader: CONE_VERTEX_SHADER,
    fragmentShader: CONE_FRAGMENT_SHADER,
    blending: AdditiveBlending,
    transparent: true,
    depthWrite: false,
  });
  return new Mesh(batch.build(), material);
}

/** At the tower's head, with −z toward its aim. */
function headFrame({ x, z, aim }: (typeof TOWERS)[number]): Matrix4 {
  // `lookAt` sets only the rotation, so the position has to be added after it.
  const head = new Vector3(x, HEAD_HEIGHT, z);
  return new Matrix4().lookAt(head, new Vector3(aim.x, 0, aim.z), UP).setPosition(head);
}
