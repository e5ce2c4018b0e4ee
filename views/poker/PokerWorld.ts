/*
 * Builds the poker room, its figures, halos and sparks in a given scene, and moves them on each
 * frame to match the table's state. `reseat` applies who sits where, `payIntoPot` adds chips with
 * a burst of sparks, and `update` does the rest: bets once for each new hand, stacks on a timer,
 * then gazes, halos and particles. `speaker` is set from outside and steers where everyone looks.
 * Seat order links members to chip spots, so the index in TABLE_MEMBERS must match the index in
 * `room.chips.spots`.
 */
import {
  type BufferGeometry,
  Color,
  Fog,
  HemisphereLight,
  Mesh,
  MeshBasicMaterial,
  type Scene,
  TorusGeometry,
  type Vector3Like,
} from "three";
import { makeGlowTexture } from "../kit/particles/glowTexture";
import { SparkParticles } from "../kit/particles/SparkParticles";
import type { Rng } from "../kit/random";
import { PERSONA_BET_CHIPS } from "./cast/personas";
import { type MemberId, mapMembers, type SpeakerId, TABLE_MEMBERS } from "./cast/tableMembers";
import { POT_TOP } from "./chips/TableChips";
import { disposeFigureMaterials } from "./figures/figureMaterial";
import { TableMember } from "./figures/TableMember";
import type { PokerHand } from "./hands/PokerHand";
import type { PokerTable } from "./hands/PokerTable";
import { seatPosition } from "./room/layout";
import { PokerRoom } from "./room/PokerRoom";
import { forecasterBet, forecasterStack, personaStack } from "./seats/chipCounts";
import { skillBoard } from "./seats/scoreBoards";

export const ROOM_DARK = "#080605";
const STACK_REFRESH_S = 0.5;
/**
 * Compared with `hand.t`: at 0.7 the card is still unturned, just after it the flag becomes true.
 */
const CARD_TURNS_AT_S = 0.7;
/** Where everyone looks while nobody speaks. */
const OVER_THE_POT = { x: 0, y: 1.4, z: 0 };

/** The 3D scene: the room and the six figures, kept in step with the table. */
export class PokerWorld {
  readonly room: PokerRoom;
  readonly members: Record<MemberId, TableMember>;
  readonly sparks: SparkParticles;
  /** Who spoke last. */
  speaker: SpeakerId | null = null;

  /** A ring in its color over each forecaster. */
  readonly #halos: Record<MemberId, Mesh<BufferGeometry, MeshBasicMaterial>>;
  /**
   * The hand whose bets are already laid out, compared by identity, so a new hand must be a new
   * object to be noticed.
   */
  #sizedHand: PokerHand | null = null;
  /**
   * Counts down in seconds. Starting at zero makes the first `update` fill the stacks at once.
   */
  #untilStacks = 0;

  constructor(scene: Scene, random: Rng) {
    this.room = new PokerRoom(random);
    this.members = mapMembers((id, seat) => new TableMember(id, seatPosition(seat), random));
    this.sparks = new SparkParticles(makeGlowTexture(), 240, random);
    const ring = new TorusGeometry(0.34, 0.035, 8, 32);
    this.#halos = mapMembers(() => {
      // The ring geometry is shared, but each halo has a material of its own, since `reseat`
      // colors them one by one.
      const halo = new Mesh<BufferGeometry, MeshBasicMaterial>(ring, new MeshBasicMaterial());
      halo.rotation.x = -Math.PI / 2;
      scene.add(halo);
      halo.visible = false;
      return halo;
    });
    scene.background = new Color(ROOM_DARK);
    // The fog has the background's color, so things fade from distance 17 and blend into the
    // backdrop at 34.
    scene.fog = new Fog(ROOM_DARK, 17, 34);
    scene.add(new HemisphereLight("#7a5c46", "#140d08", 0.85), this.room.group, this.sparks.points);
    for (const id of TABLE_MEMBERS) scene.add(this.members[id].group);
  }

  /** Where a speaker's bubble points. */
  anchorOf(who: SpeakerId): Vector3Like {
    return who === "dealer" ? this.room.dealer.head : this.members[who].bubbleAnchor;
  }

  reseat(table: PokerTable): void {
    for (const id of TABLE_MEMBERS) {
      const seat = table.seatOf(id);
      this.members[id].group.visible = table.isSeated(id);
      // Visibility of the figure and of its halo are separate questions: a member can be seated
      // without a forecaster, and then has no ring.
      this.#halos[id].visible = seat !== undefined;
      if (seat) this.#halos[id].material.color.set(seat.forecaster.who.color);
    }
    this.room.chips.lammers = table.seats === null;
    if (table.seats) this.room.setScore(skillBoard(table.seats));
    // Makes the next `update` refresh the stacks instead of waiting out the half second, because
    // their owners may have changed.
    this.#untilStacks = 0;
  }

  payIntoPot(chips: number): void {
    this.room.chips.addPot(chips);
    this.sparks.burst(POT_TOP.x, POT_TOP.y, POT_TOP.z, "#FDE68A", 10, 1.2, 1.8);
  }

  update(dt: number, time: number, table: PokerTable, camera: Vector3Like): void {
    const { room, speaker } = this;
    const { hand } = table;
    // Without the identity check the bets would be sized again on each frame. `#sizedHand` stays
    // set between hands, as a null hand skips this step.
    if (hand && hand !== this.#sizedHand) this.#sizeBets(table, hand);
    room.card.setCard(hand !== null && hand.phase !== "out", hand !== null && hand.t > CARD_TURNS_AT_S);
    this.#untilStacks -= dt;
    if (this.#untilStacks <= 0) this.#updateStacks(table);

    const attention = speaker ? this.anchorOf(speaker) : OVER_THE_POT;
    for (const id of TABLE_MEMBERS) {
      const [member, halo] = [this.members[id], this.#halos[id]];
      // The speaker faces the camera while the others face the speaker. When the dealer talks, no
      // member matches, so all six look at the dealer.
      member.lookAt.copy(id === speaker ? camera : attention);
      member.update(dt, time);
      // `copy` returns the halo's own position, so the subtraction lowers the halo and leaves the
      // bubble anchor alone.
      halo.position.copy(member.bubbleAnchor).y -= 0.12;
      halo.rotation.z += 0.8 * dt;
    }
    room.update(dt, time, camera);
    this.sparks.update(dt);
  }

  dispose(): void {
    disposeFigureMaterials();
    this.room.dispose();
  }

  #sizeBets(table: PokerTable, hand: PokerHand): void {
    this.#sizedHand = hand;
    for (const [index, id] of TABLE_MEMBERS.entries()) {
      const chips =
        hand.ticker === null ? PERSONA_BET_CHIPS[id] : forecasterBet(table.seatOf(id), hand.ticker);
      this.room.chips.spots[index]?.setBetSize(chips);
    }
  }

  /** A stack grows with its owner's record. */
  #updateStacks(table: PokerTable): void {
    this.#untilStacks = STACK_REFRESH_S;
    // The row's index picks the chip spot, so `scoreRows` must come in seat order.
    for (const [index, row] of table.scoreRows.entries()) {
      const seat = table.seatOf(row.id);
      const chips = seat ? forecasterStack(seat) : personaStack(row);
      this.room.chips.spots[index]?.setStacks(chips, table.isSeated(row.id));
    }
  }
}
