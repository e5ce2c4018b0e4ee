/*
 * Builds the backdrop of the night as three separate objects for the caller to add to its scene.
 * The sky's colors depend only on the height of the view direction, and the stars come from a
 * fixed seed. The distances nest: the moon at about 557, the stars at 560 and the dome at 600.
 */
import {
  BackSide,
  Color,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  PlaneGeometry,
  PointsMaterial,
  ShaderMaterial,
  SphereGeometry,
} from "three";
import { pointCloud } from "../../kit/particles/pointCloud";
import { seededRandom } from "../../kit/random";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";

const DOME_RADIUS = 600;
/**
 * `lowest` is a height on a sphere of radius 1: 0.08 keeps stars about 4.6 degrees above the
 * horizon.
 */
const STARS = { count: 700, radius: 560, seed: 7, lowest: 0.08 };
/**
 * The drop between 0.32 and 0.36 is the moon's rim, and the rest is its halo. The gradient starts
 * at radius 20, so the rim lies 55 to 59 px from the centre.
 */
const MOON_STOPS = [
  [0, "rgba(255,248,230,1)"],
  [0.32, "rgba(255,240,215,1)"],
  [0.36, "rgba(200,190,255,0.35)"],
  [1, "rgba(120,110,200,0)"],
] as const;

const VERTEX_SHADER = /* glsl */ `
  varying vec3 direction;
  void main() {
    direction = position;
    gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
  }`;

/**
 * The direction is normalized for each pixel, since interpolating between vertices shortens it.
 * The glow peaks just below the horizon, at -0.03.
 */
const FRAGMENT_SHADER = /* glsl */ `
  varying vec3 direction;
  const vec3 ZENITH = vec3(0.007, 0.006, 0.024);
  const vec3 MIDDLE = vec3(0.018, 0.012, 0.075);
  const vec3 HORIZON = vec3(0.11, 0.035, 0.22);
  const vec3 CITY_GLOW = vec3(0.6, 0.14, 0.34);
  void main() {
    float height = normalize(direction).y;
    vec3 color = mix(MIDDLE, ZENITH, smoothstep(0.05, 0.6, height));
    color = mix(HORIZON, color, smoothstep(-0.12, 0.16, height));
    gl_FragColor = vec4(color + CITY_GLOW * 0.5 * exp(-26.0 * abs(height + 0.03)), 1.0);
  }`;

/** The violet dome, the stars and the moon. */
export function buildSky(): Object3D[] {
  const dome = new Mesh(
    new SphereGeometry(DOME_RADIUS, 32, 16),
    new ShaderMaterial({
      vertexShader: VERTEX_SHADER,
      fragmentShader: FRAGMENT_SHADER,
      side: BackSide,
      depthWrite: false,
    }),
  );
  // Drawn ahead of other opaque objects and without writing depth, so whatever follows paints over
  // it.
  dome.renderOrder = -10;
  return [dome, buildStars(), buildMoon()];
}

function buildStars(): Object3D {
  const random = seededRandom(STARS.seed);
  const position = new Float32Array(STARS.count * 3);
  for (let star = 0; star < STARS.count; star++) {
    const azimuth = random() * 2 * Math.PI;
    // An even draw of the height spreads the stars evenly over the sphere's surface. A rise of 0.5
    // gives y 280 and a reach of 485, which is again 560 from the centre.
    const rise = STARS.lowest + (1 - STARS.lowest) * random();
    const reach = Math.sqrt(1 - rise * rise) * STARS.radius;
    position.set([Math.cos(azimuth) * reach, rise * STARS.radius, Math.sin(azimuth) * reach], star * 3);
  }
  return pointCloud(
    { position },
    new PointsMaterial({
      color: "#cfd8ff",
      size: 1.3,
      sizeAttenuation: false,
      transparent: true,
      opacity: 0.8,
      fog: false,
    }),
  );
}

function buildMoon(): Object3D {
  const map = makePaintedTexture(256, 256, (context) => {
    const gradient = context.createRadialGradient(128, 128, 20, 128, 128, 128);
    for (const [offset, color] of MOON_STOPS) gradient.addColorStop(offset, color);
    context.fillStyle = gradient;
    context.fillRect(0, 0, 256, 256);
  });
  const moon = new Mesh(
    new PlaneGeometry(60, 60),
    // Brighter than white, for the bloom.
    new MeshBasicMaterial({
      map,
      color: new Color(1.6, 1.55, 1.45),
      transparent: true,
      depthWrite: false,
      fog: false,
    }),
  );
  moon.position.set(-230, 190, -470);
  // Turns the plane's visible face to the origin; it needs the position set first.
  moon.lookAt(0, 0, 0);
  return moon;
}
