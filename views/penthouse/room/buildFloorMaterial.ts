/*
 * Makes the floor's material: a painted tile of slabs under a reflection that is calculated for
 * each pixel. The room's measures are written into the shader as numbers when the module loads, so
 * a later change to them would not reach it. The vertex stage passes on the world position, and
 * the fragment stage follows the mirrored view ray from there to a wall and replaces the indirect
 * specular light with what it finds.
 */
import { MeshStandardMaterial, type Vector2Tuple } from "three";
import { seededRandom } from "../../kit/random";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { PANES, ROOM_BOX, WALL_GRID } from "../layout";

const { x0, x1, z0, z1, h } = ROOM_BOX;
/**
 * Two slabs a side make each slab 1.5 metres and 512 px wide.
 */
const TILE = { metres: 3, px: 1024, slabs: 2 };

/**
 * GLSL needs the decimal point: 3 becomes "3.000", as a bare 3 would be an integer. Negative
 * numbers keep their sign, hence the brackets where one is subtracted.
 */
const float = (value: number) => value.toFixed(3);
const vec2 = (...values: Vector2Tuple) => `vec2(${values.map(float).join(", ")})`;

/**
 * A true mirror would draw the whole office twice. The polish shows only what is bright, the night behind the mullions
 * and the video wall, and these are simple enough to be worked out for each pixel. Both blur with their distance.
 */
const REFLECTION = /* glsl */ `
  varying vec3 floorPoint;

  float bar(float offset, float halfWidth, float blur) {
    return smoothstep(-blur, blur, halfWidth - abs(offset));
  }

  vec3 windowLight(float along, float paneWidth, float height, float rise, float blur) {
    float mullion = bar((fract(along / paneWidth + 0.5) - 0.5) * paneWidth, 0.05, blur) * 0.06 / (0.05 + 0.4 * blur);
    vec3 night = mix(vec3(0.36, 0.11, 0.42), vec3(0.04, 0.025, 0.15), smoothstep(0.0, 0.5, rise));
    return night * (1.0 - min(mullion, 0.9)) * bar(height - ${float(h / 2)}, ${float(h / 2 - 0.08)}, blur);
  }

  vec3 videoWallLight(vec2 point, float blur) {
    vec2 cell = ${vec2(WALL_GRID.w + WALL_GRID.gap, WALL_GRID.h + WALL_GRID.gap)};
    vec2 halfSize = 0.5 * cell * ${vec2(WALL_GRID.cols, WALL_GRID.rows)};
    vec2 offset = point - ${vec2(WALL_GRID.z0, WALL_GRID.y0)} - halfSize;
    float outside = max(abs(offset.x) - halfSize.x, abs(offset.y) - halfSize.y);
    float backlight = exp(-abs(outside) / (1.2 * blur));
    return vec3(0.005, 0.03, 0.09) * smoothstep(-4.0 * blur, blur, -outside) + vec3(0.0, 0.13, 0.2) * backlight;
  }

  vec3 reflection() {
    vec3 ray = normalize(floorPoint - cameraPosition) * vec3(1.0, -1.0, 1.0);
    vec2 walls = mix(${vec2(x0, z0)}, ${vec2(x1, z1)}, step(0.0, ray.xz));
    vec2 reach = abs(walls - floorPoint.xz) / max(abs(ray.xz), 0.0001);
    float nearest = min(min(reach.x, reach.y), 100.0);
    vec3 hit = floorPoint + nearest * ray;
    float blur = 0.02 + 0.03 * nearest;
    vec3 light = vec3(0.0);
    if (reach.x < reach.y) {
      light = ray.x > 0.0
        ? videoWallLight(hit.zy, blur)
        : windowLight(hit.z - (${float(z0)}), ${float((z1 - z0) / PANES.left)}, hit.y, ray.y, blur);
    } else if (ray.z < 0.0) {
      light = windowLight(hit.x - (${float(x0)}), ${float((x1 - x0) / PANES.front)}, hit.y, ray.y, blur);
      light *= smoothstep(0.0, 6.0 * blur, ${float(x1)} - hit.x);
    }
    return (light + vec3(0.006, 0.004, 0.03)) * (0.14 + 0.7 * pow(max(1.0 - ray.y, 0.0), 3.0));
  }`;

/** In place of the neutral surroundings, which would grey the floor. Seams and specks break the reflection up. */
const POLISH = /* glsl */ `
  reflectedLight.indirectSpecular = reflection() * min(1.3, 36.0 * diffuseColor.b);
  reflectedLight.directSpecular *= vec3(0.55, 0.4, 0.45);`;

/** Slabs of dark, polished stone. */
export function buildFloorMaterial(): MeshStandardMaterial {
  // Repeats by the room's size, so slabs keep their 1.5 metres if the room grows.
  const map = makePaintedTexture(TILE.px, TILE.px, paintSlabs, [
    (x1 - x0) / TILE.metres,
    (z1 - z0) / TILE.metres,
  ]);
  const material = new MeshStandardMaterial({ map, roughness: 0.26 });
  // The point must be in world space, because it is compared with cameraPosition and the room's
  // walls.
  material.onBeforeCompile = (shader) => {
    shader.vertexShader = `varying vec3 floorPoint;\n${shader.vertexShader}`.replace(
      "#include <begin_vertex>",
      "$&\nfloorPoint = (modelMatrix * vec4(position, 1.0)).xyz;",
    );
    // Spliced in after the lights are summed, so the assignment replaces the indirect specular
    // part. In reflection(), the nearer of the two walls ahead of the ray decides: the video wall
    // at x1, windows at x0 and z0, and just a faint tint at z1. A wall 10 metres along the ray is
    // blurred by 0.02 + 0.3 = 0.32.
    shader.fragmentShader = `${REFLECTION}\n${shader.fragmentShader}`.replace(
      "#include <lights_fragment_end>",
      `$&${POLISH}`,
    );
  };
  return material;
}

function paintSlabs(context: CanvasRenderingContext2D): void {
  const random = seededRandom(11);
  const side = TILE.px / TILE.slabs;
  context.fillStyle = "#040408";
  context.fillRect(0, 0, TILE.px, TILE.px);
  // Slabs 0 and 3 get the lighter color, 1 and 2 the darker; with two a side the chequer also runs
  // on across tiles.
  for (let slab = 0; slab < TILE.slabs ** 2; slab++) {
    const [column, row] = [slab % TILE.slabs, Math.floor(slab / TILE.slabs)];
    context.fillStyle = (column + row) % 2 === 0 ? "#181a2d" : "#151728";
    // Leaving 3 px free on each side shows the dark ground as a 6 px seam, also where two tiles
    // meet.
    context.fillRect(column * side + 3, row * side + 3, side - 6, side - 6);
  }
  for (let speck = 0; speck < 5000; speck++) {
    context.fillStyle = `rgba(255,255,255,${0.025 * random()})`;
    context.fillRect(TILE.px * random(), TILE.px * random(), 2 + 6 * random(), 1 + 3 * random());
  }
}
