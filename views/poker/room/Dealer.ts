/*
 * Shows an animated sprite from a sheet and moves it up and down. The constructor adds it and a
 * wooden block to the room; regular calls to update then advance the hop, the idle bob and the
 * sheet. A tap sets counters that update works through. The head vector is moved in place, so
 * whoever holds it sees the current height.
 */
import { Sprite, SpriteMaterial, SRGBColorSpace, TextureLoader, Vector3 } from "three";
import { mascotSpriteUrl } from "#ui/shell/play/mascotSpriteUrl";
import { pixelated } from "../../kit/stage/paintedTexture";
import { DEALER_SPOT } from "./layout";
import type { PokerBuilder } from "./roomMaterials";

const DEALER_SIZE = 1.75;
/** Of the sprite's middle, at rest. */
const DEALER_Y = 1.78;
const SHEET_FRAMES = 8;
const FRAME_S = 0.9 / SHEET_FRAMES;
const TAP_S = 0.3;

/** The mascot, who deals. Its sheet loads in the background; until then its stand is empty. */
export class Dealer {
  /** The top of the sprite. */
  readonly head = new Vector3(DEALER_SPOT.x, DEALER_Y + DEALER_SIZE / 2, DEALER_SPOT.z);

  readonly #sheet = Object.assign(pixelated(new TextureLoader().load(mascotSpriteUrl)), {
    colorSpace: SRGBColorSpace,
  });
  readonly #sprite = new Sprite(new SpriteMaterial({ map: this.#sheet, alphaTest: 0.3, color: "#ececec" }));
  #frame = 0;
  #frameAge = 0;
  /** Seconds of hopping left. */
  #hop = 0;
  #taps = 0;
  #tapAge = 0;

  constructor(room: PokerBuilder) {
    // Shows one eighth of the sheet; stepping offset.x by eighths picks the frame, so frame 3
    // starts at 0.375.
    this.#sheet.repeat.x = 1 / SHEET_FRAMES;
    this.#sprite.position.set(DEALER_SPOT.x, DEALER_Y, DEALER_SPOT.z);
    this.#sprite.scale.setScalar(DEALER_SIZE);
    // After the haze, which would bleach it.
    this.#sprite.renderOrder = 1;
    room.group.add(this.#sprite);
    room.box(room.mats.wood, [1.4, 0.9, 0.5], [0, 0.45, -2.8]);
  }

  tap(hops: number): void {
    this.#taps = hops;
    this.#tapAge = 0;
    this.#hop = 0.6;
  }

  update(dt: number, time: number): void {
    this.#tapAge += dt;
    if (this.#tapAge < TAP_S * this.#taps) {
      // While taps last, a half-sine peaking at 0.35 every 0.3 s tops up the hop, so tap(3) does
      // this for 0.9 s.
      this.#hop = Math.max(this.#hop, 0.35 * Math.sin((Math.PI * (this.#tapAge % TAP_S)) / TAP_S));
    }
    this.#hop = Math.max(0, this.#hop - dt);
    // At hop 0 the last term vanishes, so the sprite settles into its idle bob without a jump.
    const y = DEALER_Y + 0.025 * Math.sin(2 * time) + 0.22 * Math.abs(Math.sin(10 * this.#hop));
    this.#sprite.position.y = y;
    this.head.y = y + DEALER_SIZE / 2;

    this.#frameAge += dt;
    if (this.#frameAge < FRAME_S) return;
    // Leftover time is dropped, so an update moves on by one frame at most, however long dt is.
    this.#frameAge = 0;
    this.#frame = (this.#frame + 1) % SHEET_FRAMES;
    this.#sheet.offset.x = this.#frame / SHEET_FRAMES;
  }
}
