import type { Vector3Like } from "three";
import { formatCents } from "#ui/kit/formatters";
import { drawTopShade } from "../../kit/hud/drawTopShade";
import { readableScale } from "../../kit/hud/readableScale";
import type { SessionHud } from "../../kit/hud/SessionHud";
import { damp } from "../../kit/math";
import { outputPixelRatio } from "../../kit/shell/outputSize";
import type { ScreenPoint, Stage } from "../../kit/stage/Stage";
import { agentBubbleStyle, POKER_PERSONAS } from "../cast/personas";
import type { Bubble, SpeechBubbles } from "../cast/SpeechBubbles";
import { type MemberId, TABLE_MEMBERS } from "../cast/tableMembers";
import type { PokerTable } from "../hands/PokerTable";
import type { PokerCamera } from "../PokerCamera";
import type { PokerWorld } from "../PokerWorld";
import { BAR_Z, betPoint, CARD_SPOT, pointAtSeat, RAIL_RX, RAIL_RZ, TABLE_HEIGHT } from "../room/layout";
import { plateText, seatFair, seatLean } from "../seats/tableSeats";
import { drawHandCard, handCardLeft } from "./drawHandCard";
import { type BubbleRow, drawPokerBubbles } from "./drawPokerBubbles";
import {
  type BetChip,
  drawBetChips,
  drawMoodPill,
  drawNamePlates,
  drawShowdown,
  layOutPlates,
  type NamePlate,
  SHOWDOWN_S,
  type Showdown,
} from "./tableLabels";

interface OverlaySources {
  stage: Stage;
  table: PokerTable;
  world: PokerWorld;
  camera: PokerCamera;
  bubbles: SpeechBubbles;
  hud: SessionHud;
}

/** How many metres away each is still shown to someone on foot. */
const SIGHT = { label: 9, bubble: 12, card: 14 };
/** Plates can't be read below it. */
const MIN_SCALE = 0.75;
const CLOSE_UP_BUBBLE_SCALE = 1.15;
/** How quickly a raised bubble comes down once there is room. */
const BUBBLE_SINK_RATE = 3;
const DEALER_PLATE_DROP = 1.62;
const BELOW_BRAND = 76;
/** With less room than this beside the card, the feed gives way. */
const MIN_FEED_ROOM = 300;
/** In a trailer the card keeps to the lower right corner, and at this size clear of the caption. */
const TRAILER_CARD_SCALE = 0.85;
const NO_MOOD = { name: "FORECASTS", color: "#E6C77E" };
const AGENTS_BRAND = { brandSub: "HIGH STAKES · YOUR AGENTS" };

const SEAT_ANCHORS = TABLE_MEMBERS.map((id, seat) => ({
  id,
  seat,
  plate: { ...pointAtSeat(seat, RAIL_RX + 0.05, RAIL_RZ + 0.05), y: TABLE_HEIGHT + 0.2 },
  bet: { ...betPoint(seat), y: TABLE_HEIGHT + 0.02 },
}));
const MOOD_ANCHOR = { x: 8.2, y: 3.55, z: BAR_Z };
const ABOVE_TABLE = { x: 0, y: TABLE_HEIGHT + 1.2, z: 0 };
const BEFORE_TABLE = { x: 0, y: 0.1, z: 3.4 };

/** Decides what is written over the picture, and where. */
export class PokerOverlays {
  readonly #sources: OverlaySources;
  readonly #bubbleRows = new WeakMap<Bubble, BubbleRow>();
  #showdown: Showdown | null = null;

  constructor(sources: OverlaySources) {
    this.#sources = sources;
  }

  showdown(line: string, color: string): void {
    this.#showdown = { line, color, t: 0 };
  }

  update(dt: number): void {
    for (const bubble of this.#sources.bubbles.shown) {
      const row = this.#bubbleRows.get(bubble);
      if (row) row.lift = damp(row.lift, 0, BUBBLE_SINK_RATE, dt);
    }
    if (!this.#showdown) return;
    this.#showdown.t += dt;
    if (this.#showdown.t >= SHOWDOWN_S) this.#showdown = null;
  }

  draw(time: number): void {
    const { stage, table, camera, hud } = this.#sources;
    const { context, width, height } = stage;
    const s = readableScale(stage, MIN_SCALE * outputPixelRatio());
    drawTopShade(context, { W: width, H: height });
    const plates = layOutPlates(stage, this.#plates(s), s);
    drawNamePlates(context, plates, s);
    drawBetChips(context, this.#betChips(), s);
    const moodAt = this.#locate(MOOD_ANCHOR, SIGHT.label);
    if (moodAt) drawMoodPill(stage, { x: moodAt.x, y: Math.max(moodAt.y, BELOW_BRAND * s) }, this.#mood(), s);

    const feedRight = this.#drawCard(s) ?? width;
    const feed = feedRight < MIN_FEED_ROOM * s ? [] : hud.feed;
    hud.draw(
      { context, width, height, uiScale: s },
      { isShaded: true, feed, feedRight, ...(table.seats && AGENTS_BRAND) },
    );

    // Over the HUD, which they reach in a close-up: they are gone in seconds, and it stays. A payday's banner does not.
    const isCloseUp = camera.modes.followed !== null || camera.modes.isTouring;
    const bubbleScale = isCloseUp ? s * CLOSE_UP_BUBBLE_SCALE : s;
    if (!hud.banner) drawPokerBubbles(stage, this.#bubbles(), bubbleScale, time);
    if (this.#showdown) drawShowdown(stage, this.#showdown, s);
  }

  /** Null for what lies behind the camera, or too far from someone on foot. */
  #locate(point: Vector3Like, sight: number): ScreenPoint | null {
    const { stage, camera } = this.#sources;
    const at = stage.project(point);
    return at.ok && camera.sees(point, sight) ? at : null;
  }

  #plates(s: number): NamePlate[] {
    const { table, world, camera } = this.#sources;
    const { followed } = camera.modes;
    const plates: NamePlate[] = [];
    for (const { id, seat, plate } of SEAT_ANCHORS) {
      const at = table.isSeated(id) && this.#locate(plate, SIGHT.label);
      if (!at) continue;
      const dim = followed !== null && followed !== id;
      plates.push({ x: at.x, y: at.y + 4 * s, ...this.#player(id), vote: this.#shownVote(id, seat), dim });
    }
    const { x, y, z } = world.room.dealer.head;
    const at = this.#locate({ x, y: y - DEALER_PLATE_DROP, z }, SIGHT.label);
    const { name, color } = POKER_PERSONAS.dealer;
    if (at) plates.push({ x: at.x, y: at.y, name, color, vote: null, dim: false });
    return plates;
  }

  #player(id: MemberId): { name: string; color: string } {
    const { table } = this.#sources;
    const seat = table.seatOf(id);
    const { name, color } = POKER_PERSONAS[id];
    return seat
      ? { name: plateText(seat, table.currentTicker), color: seat.forecaster.who.color }
      : { name, color };
  }

  /** The personas show their votes one by one. A forecaster's goes with the fair value beside it, even a revised one. */
  #shownVote(id: MemberId, seat: number): boolean | null {
    const { table } = this.#sources;
    const { hand } = table;
    if (!hand?.areVotesOpen) return null;
    if (table.seats) return seatLean(table.seatOf(id), hand.ticker);
    return hand.shownVotes > seat ? hand.votes[id] : null;
  }

  #betChips(): BetChip[] {
    const { table } = this.#sources;
    const chips: BetChip[] = [];
    for (const { id, seat, bet } of SEAT_ANCHORS) {
      const taken = table.seatOf(id);
      const fair = seatFair(taken, table.currentTicker);
      const yes = this.#shownVote(id, seat);
      if (!taken || fair === null || yes === null) continue;
      const at = this.#locate(bet, SIGHT.label);
      if (at)
        chips.push({ x: at.x, y: at.y, text: formatCents(fair), yes, color: taken.forecaster.who.color });
    }
    return chips;
  }

  #mood(): { name: string; color: string } {
    const { table } = this.#sources;
    if (!table.seats) return POKER_PERSONAS[table.mood];
    const who = table.seatOf(table.mood)?.forecaster.who;
    return who ? { name: who.name.toUpperCase(), color: who.color } : NO_MOOD;
  }

  /** Returns the card's left edge, or null where there is no card to be seen. */
  #drawCard(s: number): number | null {
    const { stage, table, camera } = this.#sources;
    const rest = table.hand && this.#cardPlace();
    if (!table.hand || !rest) return null;
    // Its lettering is large anyway, and in a low picture it would cover the plates.
    const scale = Math.min(s, stage.height / 720) * (camera.modes.isCinema ? TRAILER_CARD_SCALE : 1);
    drawHandCard(stage, table.hand, stage.project(CARD_SPOT), rest, scale);
    return handCardLeft(stage, rest, scale);
  }

  /** Where the card's lower edge rests. On foot it keeps low: over the table it would lie under the bubbles. */
  #cardPlace(): { x: number; y: number } | null {
    const { stage, camera } = this.#sources;
    if (camera.modes.isCinema) return { x: stage.width, y: stage.height };
    const table = this.#locate(ABOVE_TABLE, SIGHT.card);
    const before = !camera.modes.isWalking && this.#locate(BEFORE_TABLE, SIGHT.card);
    return table && (before || { x: table.x, y: stage.height });
  }

  #bubbles(): BubbleRow[] {
    const { table, world, bubbles } = this.#sources;
    return bubbles.shown.flatMap((bubble) => {
      const { who } = bubble;
      const at = (who === "dealer" || table.isSeated(who)) && this.#locate(world.anchorOf(who), SIGHT.bubble);
      if (!at) return [];
      const row = this.#bubbleRows.get(bubble) ?? this.#newRow(bubble);
      row.x = at.x;
      row.y = at.y;
      return [row];
    });
  }

  #newRow(bubble: Bubble): BubbleRow {
    const { who } = bubble;
    const seat = who === "dealer" ? undefined : this.#sources.table.seatOf(who);
    const style = seat ? agentBubbleStyle(seat.forecaster.who.color) : POKER_PERSONAS[who].style;
    const row = { bubble, style, x: 0, y: 0, lift: 0 };
    this.#bubbleRows.set(bubble, row);
    return row;
  }
}
