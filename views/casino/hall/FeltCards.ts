import { type BufferAttribute, type Mesh, PlaneGeometry } from "three";
import type { PlayingCard } from "../games/blackjack/cards";
import { clubMaterial } from "../materials/clubMaterial";
import { BLACKJACK_TABLES } from "../plan/furniture";
import { handOffset } from "../plan/measures";
import { CARD_CELL_H, CARD_CELL_W, cardUv, makeCardAtlas } from "../textures/cardAtlas";
import type { HallBuilder } from "./hallMaterials";

/** Null lies face down. */
export type ShownCard = PlayingCard | null;

const POOL_SIZE = 24;
const CARD_WIDTH = 0.16;
/** Each card of a table lies a little above the one before. */
const CARD_Y = { first: 0.8, step: 0.0012 };
const DEALER_ROW = { z: 0.37, gap: 0.12 };
const FAN = { x: -0.04, z: 0.6, stepX: 0.05, stepZ: -0.03, stepYaw: 0.08 };

/** The cards on the blackjack tables, from one pool. */
export class FeltCards {
  readonly #pool: Mesh[];
  readonly #onTables: Mesh[][] = BLACKJACK_TABLES.map(() => []);

  constructor(b: HallBuilder) {
    // The atlas is clear beyond the cards' round corners.
    const material = Object.assign(clubMaterial("#FFFFFF", { map: makeCardAtlas() }), { alphaTest: 0.5 });
    const shape = new PlaneGeometry(CARD_WIDTH, (CARD_WIDTH * CARD_CELL_H) / CARD_CELL_W).rotateX(
      -Math.PI / 2,
    );
    this.#pool = Array.from({ length: POOL_SIZE }, () =>
      Object.assign(b.mesh(material, shape.clone()), { visible: false, castShadow: false }),
    );
  }

  /** Cards that the pool has no room for are left out. */
  show(table: number, dealer: readonly ShownCard[], hands: readonly (readonly ShownCard[])[]): void {
    const [centre, shown] = [BLACKJACK_TABLES[table], this.#onTables[table]];
    if (!centre || !shown) return;
    for (const mesh of shown.splice(0)) mesh.visible = false;

    for (const { card, x, z, yaw } of layOut(dealer, hands)) {
      const mesh = this.#pool.find(({ visible }) => !visible);
      if (!mesh) return;
      const [left, bottom, right, top] = cardUv(card);
      const uv = mesh.geometry.getAttribute("uv") as BufferAttribute;
      uv.set([left, top, right, top, left, bottom, right, bottom]).needsUpdate = true;
      mesh.position.set(centre.x + x, CARD_Y.first + CARD_Y.step * shown.length, centre.z + z);
      mesh.rotation.y = yaw;
      mesh.visible = true;
      shown.push(mesh);
    }
  }
}

/** From the table's centre. */
function layOut(dealer: readonly ShownCard[], hands: readonly (readonly ShownCard[])[]) {
  const dealerRow = dealer.map((card, place) => ({
    card,
    x: DEALER_ROW.gap * (place - (dealer.length - 1) / 2),
    z: DEALER_ROW.z,
    yaw: 0,
  }));
  const fans = hands.flatMap((cards, hand) =>
    cards.map((card, place) => ({
      card,
      x: handOffset(hands.length, hand) + FAN.x + FAN.stepX * place,
      z: FAN.z + FAN.stepZ * place,
      yaw: FAN.stepYaw * (place - 1),
    })),
  );
  return [...dealerRow, ...fans];
}
