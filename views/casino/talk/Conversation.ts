import { drawDialogue } from "../hud/drawDialogue";
import { type HudLayout, type Rect, rectContains } from "../hud/hudLayout";
import type { FloorPoint } from "../plan/floorPoint";
import { TalkSession } from "./TalkSession";
import type { TalkPartner } from "./talkPartners";

const ADVANCE_KEYS = ["KeyE", "Enter", "Space"];

/** A talk as the walker has it: by keys and clicks, face to face. */
export class Conversation {
  readonly #session: TalkSession;
  #ageS = 0;
  #optionRects: readonly Rect[] = [];

  /** The partner faces `walker`, wherever it moves, until `end`. */
  constructor(
    readonly partner: TalkPartner,
    walker: FloorPoint,
  ) {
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
