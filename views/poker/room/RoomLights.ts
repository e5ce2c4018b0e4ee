/*
 * Lights the room with one shadow-casting spotlight in the lamp over the table and three point
 * lights that fill the rest. The constructor adds the lights and the dust straight to the room's
 * group and builds the visible lamp, its glowing lining and the cone of haze round the same axis.
 * Per frame, update varies brightness, haze and dust with slow sines of the running time, so
 * nothing but the dust's rotation builds up from dt.
 */
import {
  AdditiveBlending,
  BackSide,
  BufferGeometry,
  CylinderGeometry,
  DoubleSide,
  LatheGeometry,
  PointLight,
  Points,
  PointsMaterial,
  SpotLight,
  TorusGeometry,
  Vector2,
  Vector3,
} from "three";
import { randomBetween, seededRandom } from "../../kit/random";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { verticalGradient } from "../paintings/paintingKit";
import { BAR_Z, CEILING_Y, TABLE_HEIGHT } from "./layout";
import { glowing, lit, type PokerBuilder } from "./roomMaterials";

const LAMP = { y: 4.3, z: -0.15, radius: 1.18, height: 0.56 };
const KEY_INTENSITY = 110;
/** Any brighter, and its bloom veils the room for someone on foot, who looks up into it. */
const LINING_GLOW = 1.4;
const DUST_MOTES = 220;
/** Seen from close by, motes of the overview's size would be snowflakes. */
const MOTE_SIZES = { overview: 0.03, onFoot: 0.01 };

const FILL_LIGHTS = [
  { at: [0, 4, 7.5], color: "#FFD2A0", intensity: 85, range: 22 },
  { at: [0, 3.6, -5], color: "#FF9F55", intensity: 30, range: 11 },
  { at: [7.9, 2.6, BAR_Z], color: "#FFA552", intensity: 9, range: 6 },
] as const;

/** The lamp over the table with the haze and the dust in its beam, and the lights that fill the room. */
export class RoomLights {
  /**
   * Reaches 14 metres with a half-angle of 0.82 radians, about 47 degrees; the outer 55 percent of
   * the cone fades softly.
   */
  readonly #key = new SpotLight("#FFD9A8", KEY_INTENSITY, 14, 0.82, 0.55, 2);
  readonly #lining = lit({ color: "#fff1d6", emissive: "#FFC680", side: BackSide });
  readonly #haze = glowing({
    map: makePaintedTexture(8, 128, verticalGradient({ 0: "#fff", 1: "#000" })),
    color: "#FFB866",
    side: DoubleSide,
    forceSinglePass: true,
  });
  readonly #dust = makeDust();

  constructor(room: PokerBuilder) {
    const key = this.#key;
    key.position.set(0, 4.5, LAMP.z);
    key.target.position.set(0, TABLE_HEIGHT, -0.2);
    key.castShadow = true;
    key.shadow.mapSize.set(1024, 1024);
    Object.assign(key.shadow, { bias: -0.0005, normalBias: 0.02, radius: 3 });
    Object.assign(key.shadow.camera, { near: 1.5, far: 8 });
    // The target has to be in the scene too, or its world matrix wouldn't be updated and the light
    // would aim at the origin.
    room.group.add(key, key.target, this.#dust);
    for (const { at, color, intensity, range } of FILL_LIGHTS) {
      const light = new PointLight(color, intensity, range, 2);
      light.position.fromArray(at);
      room.group.add(light);
    }
    this.#buildLamp(room.shadowless().at({ x: 0, z: LAMP.z }, 0, LAMP.y));
  }

  setOnFoot(isOnFoot: boolean): void {
    this.#dust.material.size = isOnFoot ? MOTE_SIZES.onFoot : MOTE_SIZES.overview;
  }

  update(dt: number, time: number): void {
    // Lamp and lining share this factor so that they waver in step, by 1.2 percent either way: the
    // key light runs from 108.68 to 111.32.
    const flicker = 1 + 0.012 * Math.sin(0.9 * time);
    this.#key.intensity = KEY_INTENSITY * flicker;
    this.#lining.emissiveIntensity = LINING_GLOW * flicker;
    this.#haze.opacity = 0.075 + 0.008 * Math.sin(0.4 * time);
    this.#dust.rotation.y += 0.025 * dt;
    this.#dust.position.y = 0.08 * Math.sin(0.3 * time);
  }

  #buildLamp(lamp: PokerBuilder): void {
    const { brass } = lamp.mats;
    // From the rim upwards the radius shrinks from 1.18 to 0.16, slowly at first: halfway up it is
    // still about 0.84. The last value matches the brass cap's radius.
    const profile = Array.from({ length: 13 }, (_, step) => {
      const share = step / 12;
      return new Vector2(LAMP.radius - 1.02 * share ** 1.6, LAMP.height * share);
    });
    const shade = new LatheGeometry(profile, 48);
    const glass = lit({ color: "#0f4a37", emissive: "#0b5a3c", emissiveIntensity: 0.55, roughness: 0.3 });
    lamp.mesh(glass, shade);
    // Reuses the shade's geometry slightly smaller and shows its back faces, so the glow is seen
    // from below, inside the glass.
    lamp.mesh(this.#lining, shade).scale.setScalar(0.97);
    lamp.mesh(brass, new TorusGeometry(LAMP.radius, 0.03, 8, 48)).rotation.x = -Math.PI / 2;
    lamp.cylinder(brass, { r: 0.16, foot: 0.22, h: 0.1 }, [0, LAMP.height - 0.03, 0]);
    // Fills what is left up to the ceiling: 6.18 − 4.3 − 0.56 = 1.32.
    const rod = CEILING_Y - LAMP.y - LAMP.height;
    lamp.cylinder(brass, { r: 0.022, h: rod }, [0, LAMP.height, 0]);

    const drop = LAMP.y - TABLE_HEIGHT;
    const beam = new CylinderGeometry(1.08, 3.1, drop, 48, 1, true);
    // A cylinder is centred on its origin, so half the drop brings its top to the lamp and its
    // foot to the table. The z scale narrows the cone to suit the oval table.
    lamp.mesh(this.#haze, beam, [0, -drop / 2, 0]).scale.set(1, 1, 0.66);
  }
}

function makeDust(): Points<BufferGeometry, PointsMaterial> {
  const random = seededRandom(41);
  const motes = Array.from({ length: DUST_MOTES }, () => {
    const angle = random() * 2 * Math.PI;
    // The root spreads the motes evenly over the disc; without it they would crowd round the
    // centre.
    const radius = 2.4 * Math.sqrt(random());
    return new Vector3(
      Math.cos(angle) * radius,
      randomBetween(1.2, 4.4, random),
      Math.sin(angle) * radius * 0.7,
    );
  });
  const material = new PointsMaterial({
    color: "#FFDDB0",
    size: MOTE_SIZES.overview,
    opacity: 0.5,
    transparent: true,
    depthWrite: false,
    blending: AdditiveBlending,
  });
  return new Points(new BufferGeometry().setFromPoints(motes), material);
}
