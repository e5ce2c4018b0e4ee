import { Vector3, type Vector3Like } from "three";
import type { SeatShot } from "../camera/WalkCamera";
import { drawDialogue } from "../hud/drawDialogue";
import { type HudLayout, type Rect, rectContains } from "../hud/hudLayout";
import { SOLID_WALLS } from "../plan/casinoWalkSpace";
import { type FloorPoint, floorDistance } from "../plan/floorPoint";
import { segmentCrossesWalls } from "../plan/sightLines";
import { TalkSession } from "./TalkSession";
import type { TalkPartner } from "./talkPartners";

const ADVANCE_KEYS = ["KeyE", "Enter", "Space"];
const FACE_BELOW_HEAD_TOP = 0.35;
const PIT_BOSS_FACE_Y = 1.65;
/** In radians above the middle of the picture, where the longest menu leaves the face in sight. */
const FACE_LIFT = 0.2;
const MIN_PITCH = -1.1;
const MIN_DISTANCE = 1;
const FOV = 62;

/** A talk as the walker has it: by keys and clicks, face to face. */
export class Conversation {
  /** The middle of the partner's face. */
  readonly face: Vector3Like;
  readonly shot: SeatShot;
  readonly #session: TalkSession;
  #ageS = 0;
  #optionRects: readonly Rect[] = [];

  /** The partner faces `walker`, wherever it moves, until `end`. */
  constructor(
    readonly partner: TalkPartner,
    walker: FloorPoint,
    eye: Vector3,
  ) {
    this.face = faceOf(partner);
    this.shot = frameFace(this.face, eye);
    this.#session = new TalkSession(partner.persona);
    partner.figure?.hold(walker);
  }

  get isOver(): boolean {
    return this.#session.closed;
  }

  update(dt: number): void {
    this.#ageS += dt;
    this.#session.update(dt);
  }

  key(code: string): void {
    if (ADVANCE_KEYS.includes(code)) this.#session.advance();
    else if (/^Digit[1-9]$/.test(code)) this.#session.choose(Number(code.at(-1)) - 1);
  }

  /** In output pixels. */
  click(x: number, y: number): void {
    if (this.#session.mode === "say") this.#session.advance();
    else this.#session.choose(this.#optionRects.findIndex((rect) => rectContains(rect, x, y)));
  }

  draw(context: CanvasRenderingContext2D, layout: HudLayout): void {
    this.#optionRects = drawDialogue(
      context,
      { ...layout, color: this.partner.color, t: this.#ageS },
      this.#session,
    );
  }

  end(): void {
    this.partner.figure?.hold(null);
  }
}

function faceOf({ x, z, figure }: TalkPartner): Vector3Like {
  const y = figure ? figure.headWorld(new Vector3()).y - FACE_BELOW_HEAD_TOP : PIT_BOSS_FACE_Y;
  return { x, y, z };
}

function frameFace(face: Vector3Like, walkerEye: Vector3): SeatShot {
  const eye = stepBack(face, walkerEye);
  const distance = floorDistance(eye, face);
  const pitch = Math.max(MIN_PITCH, Math.atan2(face.y - eye.y, distance) - FACE_LIFT);
  return { eye, look: { ...face, y: eye.y + distance * Math.tan(pitch) }, fov: FOV };
}

/** From any nearer, the hat's brim would hide the face. */
function stepBack(face: Vector3Like, { x, y, z }: Vector3): Vector3 {
  const share = Math.max(1, MIN_DISTANCE / floorDistance({ x, z }, face));
  const eye = new Vector3(face.x + (x - face.x) * share, y, face.z + (z - face.z) * share);
  return segmentCrossesWalls(x, z, eye.x, eye.z, SOLID_WALLS) ? new Vector3(x, y, z) : eye;
}
