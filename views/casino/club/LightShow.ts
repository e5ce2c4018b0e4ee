/*
 * Hangs a ring of lamps over the stage and animates them together with the crew's downlights and
 * the neon. The constructor adds the fixed steel to the room's builder and keeps the parts and
 * materials that change; it has to run before the room is merged. After that `update` runs once a
 * frame and derives nearly everything from the absolute time. Only the colours of the beams depend
 * on the previous frame, since they fade.
 */
import { type Group, type MeshStandardMaterial, Vector3 } from "three";
import { cycled } from "../../kit/cycled";
import { lerp } from "../../kit/math";
import { cachedColor } from "../../kit/stage/cachedColor";
import {
  CLUB_BEAM_LENGTH,
  CLUB_CEILING_HEIGHT,
  CLUB_LIGHT_COLOURS,
  CLUB_RIG_HEIGHT,
  CLUB_RUNWAY,
  CLUB_STAGE,
} from "../plan/clubLayout";
import { type FloorPoint, polarPoint } from "../plan/floorPoint";
import { beatsAt, CREW_LANES, CREW_LINE_Z } from "./people/danceClock";
import type { ClubBuilder } from "./room/clubMaterials";
import { LightCone } from "./room/LightCone";
import { addDownlight } from "./room/stage";

interface MovingHead {
  housing: Group;
  beam: LightCone;
}

const TRUSS_RADIUS = CLUB_STAGE.r + 0.6;
const HEAD_DROP = 0.28;
const BEAM = { nearRadius: 0.05, farRadius: 0.6, length: CLUB_BEAM_LENGTH };
const HEAD_COLOR_SEC = 6;
/**
 * Where an unturned head shines: its lamp sits on the underside of the housing.
 */
const DOWN = new Vector3(0, -1, 0);

const { cos, floor, max, min, PI, sin } = Math;

/** The moving heads over the stage, the crew's downlights, and all neon that pulses or chases. */
export class LightShow {
  readonly #heads: MovingHead[];
  readonly #crewLights: LightCone[];
  readonly #chase: MeshStandardMaterial[];
  readonly #pulse: MeshStandardMaterial[];
  /**
   * Scratch space, overwritten for each head, so that aiming allocates nothing.
   */
  readonly #aim = new Vector3();

  constructor(room: ClubBuilder) {
    const { steel, chase, pulse } = room.mats;
    room.at(CLUB_STAGE).ring(steel, TRUSS_RADIUS, 0.06, [0, CLUB_RIG_HEIGHT, 0]);
    for (const degrees of [45, 135, 225, 315])
      room
        .at(onTruss(degrees))
        .cylinder(steel, { r: 0.02, h: CLUB_CEILING_HEIGHT - CLUB_RIG_HEIGHT, sides: 6 }, [
          0,
          CLUB_RIG_HEIGHT,
          0,
        ]);

    // Steps of 60° from 30° fill the circle with six colours and miss the four hangers at 45°,
    // 135°, 225° and 315°. A seventh colour would land on the first head.
    this.#heads = CLUB_LIGHT_COLOURS.map((color, index) => buildHead(room, 30 + 60 * index, color));
    this.#crewLights = CREW_LANES.map((x) =>
      addDownlight(room.at({ x, z: CREW_LINE_Z }), 0.7, CLUB_LIGHT_COLOURS[0]),
    );
    this.#chase = chase;
    this.#pulse = Object.values(pulse);
  }

  /** The heads follow the first two of the dancers, who work the main stage. */
  update(dt: number, time: number, dancers: readonly FloorPoint[]): void {
    this.#heads.forEach(({ housing, beam }, index) => {
      // Even heads follow the first dancer and odd ones the second; without a dancer they fall
      // back to the stage's centre.
      this.#aimHead(housing, dancers[index % 2] ?? CLUB_STAGE, index, time);
      // Halving the index makes odd heads change colour 3 s after the even ones. The cap keeps a
      // long frame from overshooting: 0.05 s covers a tenth of the way, 0.5 s or more all of it.
      beam.color.lerp(lightColor(floor(time / HEAD_COLOR_SEC + index / 2)), min(1, 2 * dt));
    });

    const beats = beatsAt(time);
    this.#crewLights.forEach((light, index) => {
      light.color.copy(lightColor(floor(beats) + index));
      // Swells from 0.12 to 0.2 at mid-beat and back, so the opacity doesn't jump when the next
      // beat switches the colour.
      light.opacity.value = 0.12 + 0.08 * sin(PI * (beats % 1));
    });
    this.#chase.forEach((bulbs, index) => {
      // Two sets of bulbs take turns, a third of a second each: at 0.4 s, floor(1.2) is 1 and the
      // second set is bright.
      bulbs.emissiveIntensity = floor(3 * time) % 2 === index ? 2.4 : 0.5;
    });
    this.#pulse.forEach((neon, index) => {
      // Neighbouring neons are half a cycle apart, so one rests at 0.9 while the other rises to
      // 1.5 and falls again.
      neon.emissiveIntensity = 0.9 + 0.6 * max(0, sin(1.6 * time + index * PI));
    });
  }

  /** Each beam wanders about its dancer; every 37 s or so they all gather on the runway. */
  #aimHead(housing: Group, dancer: FloorPoint, index: number, time: number): void {
    const { x0, x1, z0, z1 } = CLUB_RUNWAY;
    // Zero for half of each cycle. The fourth power keeps the gathering brief: a sine of 0.5 pulls
    // the beams only 6% of the way to the runway.
    const gathered = max(0, sin(0.17 * time)) ** 4;
    const runwayZ = lerp(z0, z1, (sin(0.5 * time) + 1) / 2);
    const x = lerp(dancer.x + 0.5 * sin(0.7 * time + index), (x0 + x1) / 2, gathered);
    const z = lerp(dancer.z + 0.5 * cos(0.6 * time + 1.7 * index), runwayZ, gathered);
    // The target and the housing's position must be in the same coordinates, and
    // `setFromUnitVectors` needs a direction of length 1.
    this.#aim.set(x, CLUB_STAGE.h, z).sub(housing.position).normalize();
    housing.quaternion.setFromUnitVectors(DOWN, this.#aim);
  }
}

function buildHead(room: ClubBuilder, degrees: number, color: string): MovingHead {
  const { steel, lamp } = room.mats;
  const point = onTruss(degrees);
  const y = CLUB_RIG_HEIGHT - HEAD_DROP;
  room.at(point).cylinder(steel, { r: 0.03, h: CLUB_RIG_HEIGHT - y, sides: 6 }, [0, y, 0]);
  const housing = room.moving([point.x, y, point.z]);
  housing.box(steel, [0.22, 0.3, 0.22], [0, 0, 0]);
  housing.cylinder(lamp, { r: 0.075, h: 0.02 }, [0, -0.17, 0]);
  const beam = new LightCone(BEAM, color, 0.13);
  housing.group.add(beam.mesh);
  return { housing: housing.group, beam };
}

function onTruss(degrees: number): FloorPoint {
  return polarPoint(CLUB_STAGE.x, CLUB_STAGE.z, degrees, TRUSS_RADIUS);
}

function lightColor(index: number) {
  return cachedColor(cycled(CLUB_LIGHT_COLOURS, index));
}
