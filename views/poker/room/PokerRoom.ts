/*
 * Puts the whole poker room together and is the one object through which it is driven. The
 * constructor lets the builders add walls, furniture, table, lights, dealer, chips and card to one
 * shared MeshBuilder, then merges it and exposes the resulting group. Afterwards the small setters
 * store goals or pass calls on to the part concerned, and update advances the running effects by
 * dt before it updates the parts. The felt's color, its pulse and the table's shake are public
 * fields that update reads afresh.
 */
import { Color, type Group, MeshBasicMaterial, type Vector3Like } from "three";
import { clamp } from "#model/values/clamp";
import { MeshBuilder } from "../../kit/meshes/MeshBuilder";
import type { Rng } from "../../kit/random";
import { cachedColor } from "../../kit/stage/cachedColor";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { TableChips } from "../chips/TableChips";
import { TABLE_COLORS, type TableRoom } from "../hands/tableHost";
import { paintExitSign, paintNeonWords } from "../paintings/pictures";
import { WallBoards } from "../paintings/WallBoards";
import type { ScoreBoardView } from "../seats/scoreBoards";
import { Dealer } from "./Dealer";
import { DealtCard } from "./DealtCard";
import { buildFurniture } from "./furniture";
import { BAR_Z, DOOR_X } from "./layout";
import { RoomLights } from "./RoomLights";
import { glowing, lit, makeRoomMaterials, type PokerBuilder, pokerShapes } from "./roomMaterials";
import { buildTable } from "./table";
import { buildFrontWall, buildWalls } from "./walls";

/** The private card room, with all that is in it but the six figures. */
export class PokerRoom implements TableRoom {
  readonly group: Group;
  readonly chips: TableChips;
  readonly dealer: Dealer;
  readonly card: DealtCard;
  feltColor: string = TABLE_COLORS.resting;
  feltPulse = 0;
  tableShake = 0;

  readonly #tableTop: Group;
  /** The front wall and the exit sign. */
  readonly #onFootOnly: Group;
  readonly #boards = new WallBoards();
  readonly #lights: RoomLights;
  readonly #inlay = lit({ color: "#5a4018", metalness: 0.6, roughness: 0.4 });
  readonly #moodColor = new Color(TABLE_COLORS.resting);
  /**
   * The material copies #moodColor into a Color of its own, so the sign can lag behind while
   * #moodColor stays the goal.
   */
  readonly #neon = glowing({ map: makePaintedTexture(512, 128, paintNeonWords), color: this.#moodColor });
  readonly #exitSign = new MeshBasicMaterial({ map: makePaintedTexture(512, 160, paintExitSign) });

  constructor(random: Rng) {
    const room: PokerBuilder = new MeshBuilder({ ...pokerShapes, mats: makeRoomMaterials() });
    // Two groups of their own, because one is shaken in update and the other is hidden in
    // setOnFoot.
    const [tableTop, onFootOnly] = [room.moving(), room.moving()];
    // The one light that casts shadows doesn't reach the walls.
    const [walls, frontWall] = [room.shadowless(), onFootOnly.shadowless()];
    buildWalls(walls, this.#boards);
    buildFrontWall(frontWall);
    // It hangs above the door in the back wall, yet belongs to the front wall's group so that both
    // appear and vanish together.
    frontWall.panel(this.#exitSign, 1.3, 0.41, [DOOR_X, 3.75, -6.38]);
    walls.at({ x: 8.7, z: BAR_Z }, -Math.PI / 2).panel(this.#neon, 2.2, 0.55, [0, 3.95, 0]);
    buildFurniture(room);
    buildTable(room, tableTop, this.#inlay);
    this.#lights = new RoomLights(room);
    this.dealer = new Dealer(room);
    this.chips = new TableChips(room, tableTop, random);
    this.card = new DealtCard(room);
    room.merge();
    this.group = room.group;
    this.#tableTop = tableTop.group;
    this.#onFootOnly = onFootOnly.group;
    // Comes last, since it needs #onFootOnly and #lights; it also gives the exit sign its dim
    // starting color.
    this.setOnFoot(false);
  }

  setOnFoot(isOnFoot: boolean): void {
    this.#onFootOnly.visible = isOnFoot;
    this.#lights.setOnFoot(isOnFoot);
    if (!isOnFoot) this.setExitNear(0);
  }

  /** Brightens the exit sign, fully at 1. */
  setExitNear(nearness: number): void {
    this.#exitSign.color.setScalar(0.6 + 0.6 * clamp(nearness, 0, 1));
  }

  setBet(seat: number, side: boolean | null): void {
    this.chips.spots[seat]?.setBet(side);
  }

  dealerTap(hops = 1): void {
    this.dealer.tap(hops);
  }

  /** The neon sign fades to this color. */
  setMood(color: string): void {
    this.#moodColor.set(color);
  }

  feed(line: string): void {
    this.#boards.feed(line);
  }

  setScore(view: ScoreBoardView): void {
    this.#boards.setScore(view);
  }

  update(dt: number, time: number, camera: Vector3Like): void {
    // A pulse of 1 takes about 1.1 seconds to die down, while the inlay's glow falls from 2.7 to
    // its resting 0.3.
    this.feltPulse = Math.max(0, this.feltPulse - 0.9 * dt);
    this.#inlay.emissive.copy(cachedColor(this.feltColor));
    this.#inlay.emissiveIntensity = 0.3 + 2.4 * this.feltPulse;
    // The cap at 1 stops a long frame from overshooting the goal. At 60 frames a second, a frame
    // closes 5 percent of the gap.
    this.#neon.color.lerp(this.#moodColor, Math.min(1, 3 * dt));
    this.tableShake = Math.max(0, this.tableShake - 4 * dt);
    // A shake of 1 moves the top by at most 8 mm and is over after a quarter of a second; at 0 the
    // top lies exactly at its resting height.
    this.#tableTop.position.y = 0.008 * this.tableShake * Math.sin(60 * time);

    this.#lights.update(dt, time);
    this.#boards.update(dt);
    this.chips.update(dt, camera);
    this.card.update(dt);
    this.dealer.update(dt, time);
  }

  /** Releases what the stage can't find in its scene. */
  dispose(): void {
    this.chips.dispose();
  }
}
