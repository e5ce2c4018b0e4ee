/*
 * Builds a single playing card as a thin box with a printed face above and a back below, and moves
 * it between the shoe and its spot on the table. setCard stores nothing but the two goals; update
 * then eases two fractions towards them and derives height, place and rotation from those
 * fractions alone. Both start at 0, so the card begins hidden in the shoe.
 */
import type { Group } from "three";
import { lerp } from "../../kit/math";
import { paintAceOfSpades } from "../paintings/pictures";
import { approach } from "./approach";
import { CARD_SHOE, CARD_SPOT } from "./layout";
import { cardStock, lit, type PokerBuilder } from "./roomMaterials";

const CARD = { width: 0.44, length: 0.62, thickness: 0.006 };

/** The card that stands for the running hand: it slides out of the shoe face down, and is turned over. */
export class DealtCard {
  readonly group: Group;
  #isOut = false;
  #isFaceUp = false;
  /** Both from 0 to 1. */
  #slide = 0;
  #flip = 0;

  constructor(room: PokerBuilder) {
    const card = room.moving();
    const faces = card.shadowless();
    const { width, length, thickness } = CARD;
    card.box(lit({ color: "#efe8d8" }), [width, thickness, length]);
    faces.sheet(cardStock(paintAceOfSpades), width, length, [0, thickness, 0]);
    faces.panel(room.mats.cardBack, width, length, [0, -thickness, 0]).rotation.x = Math.PI / 2;
    this.group = card.group;
    this.group.visible = false;
  }

  setCard(isShown: boolean, isFaceUp: boolean): void {
    this.#isOut = isShown;
    // A card that is taken away also turns face down again on its way back, whatever the caller
    // passes.
    this.#isFaceUp = isShown && isFaceUp;
  }

  update(dt: number): void {
    this.#slide = approach(this.#slide, Number(this.#isOut), 4.5 * dt);
    this.#flip = approach(this.#flip, Number(this.#isFaceUp), 5 * dt);
    const { group } = this;
    const slide = this.#slide;
    // The sine peaks at 0.18 when the card is half turned and is 0 at both ends.
    const lift = 0.18 * Math.sin(Math.PI * this.#flip) + 0.12 * (1 - slide);
    group.visible = slide > 0.02;
    group.position.set(
      lerp(CARD_SHOE.x, CARD_SPOT.x, slide),
      CARD_SPOT.y + lift,
      lerp(CARD_SHOE.z, CARD_SPOT.z, slide),
    );
    group.rotation.set(0, 0.6 * (1 - slide), Math.PI * (1 - this.#flip));
  }
}
