import {
  Color,
  DirectionalLight,
  FogExp2,
  HemisphereLight,
  type Light,
  MeshBasicMaterial,
  PointLight,
  type Scene,
} from "three";
import { smoothstep } from "../../kit/math";
import { ROOM_BOX } from "../layout";
import { buildSky } from "./buildSky";
import { City } from "./City";
import { addBar, addFridge, addLounge, addPlants } from "./furnishings";
import { RoomParts } from "./RoomParts";
import { addCeilingStrips, addElevator, addShell } from "./shell";

export const NIGHT_COLOR = "#05060d";

const COVE_LIGHT = { color: "#8b5cf6", intensity: 5, distance: 13, y: ROOM_BOX.h - 0.4 };
const CEILING_LIGHT = { color: "#ffd2a1", intensity: 12, distance: 11, y: ROOM_BOX.h - 0.3 };
const POINT_LIGHTS = [
  { ...COVE_LIGHT, x: -4, z: ROOM_BOX.z0 + 0.6 },
  { ...COVE_LIGHT, x: ROOM_BOX.x0 + 0.6, z: 0 },
  { ...CEILING_LIGHT, x: -6, z: -3.4 },
  { ...CEILING_LIGHT, x: 0, z: -3.4 },
  { ...CEILING_LIGHT, x: 6, z: -3.4 },
  { ...CEILING_LIGHT, x: -9.4, z: 3.8, intensity: 8 },
  { ...CEILING_LIGHT, x: 6.8, z: 4.8, intensity: 7 },
];
const STRIP_LIGHT = new Color(0.82, 0.78, 0.74);
/** Seen from just under the ceiling, as in the overview, the strips would be broken hairlines across the HUD. */
const STRIP_FADE = { goneAtY: ROOM_BOX.h - 0.4, over: 1 };
const FRIDGE_LIGHT = new Color(0.45, 0.62, 0.95);

/** The office without its desks and screens, the night around it, and their lights. */
export class PenthouseRoom {
  readonly #city = new City();
  readonly #fridgeLight = new MeshBasicMaterial({ color: FRIDGE_LIGHT });
  readonly #stripLight = new MeshBasicMaterial({ color: STRIP_LIGHT, transparent: true });

  constructor(scene: Scene) {
    const parts = new RoomParts();
    for (const addPart of [addShell, addLounge, addPlants, addBar, addElevator]) addPart(parts);
    addFridge(parts, this.#fridgeLight);
    addCeilingStrips(parts, this.#stripLight);
    scene.background = new Color(NIGHT_COLOR);
    scene.fog = new FogExp2("#2c1450", 0.003);
    scene.add(...buildSky(), this.#city.group, ...parts.build(), ...buildLights());
  }

  /** An upright picture has the HUD in its middle, where the strips would strike it through from any height. */
  update(time: number, eyeY: number, isUpright: boolean): void {
    this.#stripLight.opacity = isUpright ? 0 : smoothstep((STRIP_FADE.goneAtY - eyeY) / STRIP_FADE.over);
    this.#city.update(time);
    this.#fridgeLight.color.b = FRIDGE_LIGHT.b + 0.03 * Math.sin(0.8 * time);
  }
}

function buildLights(): Light[] {
  const moonlight = new DirectionalLight("#a9b8ff", 0.55);
  moonlight.position.set(-30, 40, -40);
  const lamps = POINT_LIGHTS.map(({ color, intensity, distance, x, y, z }) => {
    const lamp = new PointLight(color, intensity, distance);
    lamp.position.set(x, y, z);
    return lamp;
  });
  return [new HemisphereLight("#7565bd", "#16111c", 1.5), moonlight, ...lamps];
}
