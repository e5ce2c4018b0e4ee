/*
 * Draws one blackjack table close up and turns what the pointer hits into move ids, while the
 * rules stay in the game object it is given. The constructor places the group at the table and
 * registers the spots that can be clicked, whose tips and liveness are asked of the game again on
 * every pick. Per frame, `update` lights the plaques and chips, then passes the game's view to
 * `#moveChips`, which rebuilds the stacks or sends them gliding. `labels` reads the same view for
 * the floating tags. Positions are in the table's frame, and `#at` turns them into the hall's for
 * the camera and the labels.
 */
import { CylinderGeometry, MeshBasicMaterial } from "three";
import { damp } from "../../kit/math";
import { meshAt, placed } from "../../kit/meshes/meshAt";
import type {
  BlackjackGame,
  BlackjackMove,
  BlackjackView,
  ShownHand,
} from "../games/blackjack/BlackjackGame";
import { handWinnings } from "../games/blackjack/round";
import { MESSAGE_COLORS, netColor } from "../games/session";
import { CHIP_VALUES } from "../games/stakes";
import { formatChips, signedChips } from "../hud/chipTexts";
import { HUD_COLORS } from "../hud/hudColors";
import { polarPoint } from "../plan/floorPoint";
import { BLACKJACK_TABLES } from "../plan/furniture";
import { BET_CIRCLE_OFFSET, FELT_HEIGHT, handOffset } from "../plan/measures";
import { makeChipButton, type RoundButton } from "./parts/buttons";
import { type ChipStack, ChipStacks } from "./parts/ChipStacks";
import { ringMarker } from "./parts/ringMarker";
import { TablePlaque } from "./parts/TablePlaque";
import { messageLabel, type SeatLabel, type SeatPose, SeatView } from "./SeatView";

// biome-ignore format: a table
const BLACKJACK_BUTTONS: readonly { id: BlackjackMove; color: string; degrees: number; tip: string }[] = [
  { id: "deal", color: "#22c55e", degrees: 76, tip: "Deal the hand (Space)" },
  { id: "hit", color: "#f59e0b", degrees: 62, tip: "Hit: another card (H)" },
  { id: "stand", color: "#ef4444", degrees: 47, tip: "Stand: keep what you have (Space)" },
  { id: "double", color: "#38bdf8", degrees: 32, tip: "Double: twice the bet, one more card (X)" },
  { id: "split", color: "#a855f7", degrees: 17, tip: "Split the pair into two hands (P)" },
];

/** Far enough out to be seen past the dealer's shoe. */
const PLAQUES = { radius: 0.75, y: FELT_HEIGHT + 0.007 };
/** Far enough round to leave room for the first hand of a split. */
const CHIP_RAIL = {
  radius: 0.72,
  y: FELT_HEIGHT + 0.016,
  firstDegrees: 171,
  stepDegrees: -11,
  hoverLift: 0.025,
};
/**
 * Shared by the drawn ring and the unseen cylinder that takes its clicks, so the two stay the same
 * size.
 */
const CIRCLE_RADIUS = 0.07;
const PAY_STACK_ASIDE = 0.085;
/** Seconds after the round is paid, and how far from the dealer's edge the chips glide. */
const SWEEP = { startS: 1.1, endS: 2.2, toPlayer: 1.15, toDealer: 0.05 };
/** From a hand's offset. A split's first hand has its tag on the left, clear of the second hand and of the chips. */
const TAG_PLACES = { left: { x: -0.2, z: 0.74 }, right: { x: 0.21, z: 0.6 } };
/** Of a hand's offset: farther out, its chips would lie on its cards. */
const STACK_SPREAD = 0.6;
const LABEL_Y = FELT_HEIGHT + 0.05;

/** The group stands at the table's centre, so +z is toward the player. */
export class BlackjackSeat extends SeatView {
  readonly #game: BlackjackGame;
  readonly #pose: SeatPose;
  readonly #stacks = new ChipStacks();
  readonly #circle = placed(ringMarker(CIRCLE_RADIUS, "#F2C66D"), 0, FELT_HEIGHT + 0.001, BET_CIRCLE_OFFSET);
  /**
   * Keyed by spot id, such as `chip:5` for a value of 5, so that `hovered` can be compared with
   * the key directly.
   */
  readonly #chipButtons = new Map<string, RoundButton>();
  readonly #plaques = new Map<BlackjackMove, TablePlaque>();
  /** What the stacks show: the hands of a round, or the next bet. */
  #stacked: BlackjackView | number | null = null;
  /**
   * Runs only while the phase is "done", and is back at 0 in any other, so the next round's sweep
   * starts afresh.
   */
  #secondsSincePaid = 0;

  constructor(game: BlackjackGame) {
    super();
    // A table number with no entry puts the seat at the hall's origin instead of throwing.
    const { x = 0, z = 0 } = BLACKJACK_TABLES[game.table] ?? {};
    this.#game = game;
    this.group.position.set(x, 0, z);
    this.group.add(this.#stacks.mesh, this.#circle);
    // `#at` reads the group's position, so this must come after the group is placed.
    this.#pose = { eye: this.#at(0, 1.5, 1.5), look: this.#at(0, 0.86, 0.12), fov: 50 };

    for (const [place, value] of CHIP_VALUES.entries()) {
      // The angle falls by 11 degrees a chip: 171 for the first value, 160 for the second, 149 for
      // the third.
      const at = polarPoint(0, 0, CHIP_RAIL.firstDegrees + place * CHIP_RAIL.stepDegrees, CHIP_RAIL.radius);
      const [id, mesh] = [`chip:${value}`, placed(makeChipButton(value), at.x, CHIP_RAIL.y, at.z)];
      this.#chipButtons.set(id, mesh);
      this.addSpot({ mesh, id, tip: () => `Add ${value} to your bet`, isLive: () => game.canAddChip(value) });
    }
    for (const { id, color, degrees, tip } of BLACKJACK_BUTTONS) {
      const at = polarPoint(0, 0, degrees, PLAQUES.radius);
      const plaque = new TablePlaque(id.toUpperCase(), color).place(
        at.x,
        PLAQUES.y,
        at.z,
        Math.atan2(at.x, at.z),
      );
      this.#plaques.set(id, plaque);
      this.addSpot({ mesh: plaque.mesh, id, tip: () => tip, isLive: () => game.can(id) });
    }
    // Its material is invisible, but a raycaster still hits it. At 0.08 high and centred 0.04
    // above the felt, it stands on the felt and covers the chips lying in the circle.
    const overCircle = new CylinderGeometry(CIRCLE_RADIUS, CIRCLE_RADIUS, 0.08);
    this.addSpot({
      mesh: meshAt(
        overCircle,
        new MeshBasicMaterial({ visible: false }),
        0,
        FELT_HEIGHT + 0.04,
        BET_CIRCLE_OFFSET,
      ),
      id: "bet",
      tip: () => `Your bet: ${formatChips(game.bet)} — click to take a chip back`,
      isLive: () => !game.busy && game.bet > 0,
    });
  }

  view(): SeatPose {
    return this.#pose;
  }

  update(dt: number, time: number): void {
    const game = this.#game;
    for (const [id, plaque] of this.#plaques) plaque.set(game.can(id), this.hovered === id, dt, time);
    for (const [id, button] of this.#chipButtons) {
      const { position, material } = button;
      const isHovered = this.hovered === id;
      position.y = damp(position.y, CHIP_RAIL.y + (isHovered ? CHIP_RAIL.hoverLift : 0), 14, dt);
      material.emissiveIntensity = isHovered ? 0.35 : 0;
    }
    // Dim and steady during a round; otherwise it pulses between 0.35 and 0.85 to show where the
    // bet goes.
    this.#circle.material.opacity = game.busy ? 0.35 : 0.6 + 0.25 * Math.sin(4 * time);
    // Before the stacks' own update, so that a stack set or sent off in this frame already gets
    // this frame's step.
    this.#moveChips(game.view(), dt);
    this.#stacks.update(dt);
  }

  override labels(): SeatLabel[] {
    const game = this.#game;
    const { dealer, hands, tip } = game.view();
    const labels: SeatLabel[] = [];
    // The total is null while there is nothing to show for the dealer, and then there is no tag.
    if (dealer.total !== null) {
      const total = totalTag(dealer.total, MESSAGE_COLORS.push);
      labels.push({ at: this.#at(0.3, LABEL_Y, 0.37), kind: "tag", sub: "DEALER", ...total });
    }
    for (const [index, hand] of hands.entries()) {
      if (hand.cards.length === 0) continue;
      // A lone hand is also the last one, so it takes the right-hand place. Of two hands, index 0
      // goes left and index 1 right.
      const { x, z } = index < hands.length - 1 ? TAG_PLACES.left : TAG_PLACES.right;
      const at = this.#at(handOffset(hands.length, index) + x, LABEL_Y + (hand.result ? 0.02 : 0), z);
      // The advice goes to the hand in play. A lone hand gets it even when it is not marked
      // active.
      labels.push({ at, kind: "tag", ...handTag(hand, hand.active || hands.length === 1 ? tip : null) });
    }
    if (!game.busy && game.bet > 0) {
      const at = this.#at(0, LABEL_Y, BET_CIRCLE_OFFSET);
      labels.push({ at, kind: "tag", text: formatChips(game.bet), sub: "BET", color: HUD_COLORS.gold });
    }
    if (game.msg) labels.push(messageLabel(game.msg, this.#at(0, 1, 0.45)));
    return labels;
  }

  /**
   * Chooses between the round's stakes and the next bet, and starts the glide once per paid round.
   * The stacks are set before any slide, since a slide names its stack by key.
   */
  #moveChips(view: BlackjackView, dt: number): void {
    const before = this.#secondsSincePaid;
    const now = view.phase === "done" ? before + dt : 0;
    this.#secondsSincePaid = now;

    // A number stands for the next bet, a view for the hands of the round. The hands stay up to
    // 2.2 s after payment, so that the glide begun at 1.1 s can be seen before the next bet
    // replaces them.
    const shown = view.phase === "bet" || now > SWEEP.endS ? this.#game.bet : view;
    // Numbers compare by value and views by identity, so the stacks are rebuilt for another amount
    // or another view object, not on every frame.
    if (shown !== this.#stacked) {
      this.#stacked = shown;
      const isBet = typeof shown === "number";
      this.#stacks.set(
        isBet ? [{ key: "bet", x: 0, z: BET_CIRCLE_OFFSET, amount: shown }] : handStacks(shown),
      );
    }
    // True only in the frame that passes the mark: going from 1.09 to 1.106 s starts the slide,
    // and from 1.106 on `before` is already too large.
    if (before < SWEEP.startS && now >= SWEEP.startS) {
      for (const { key, x, isLost } of handStacks(view)) {
        this.#stacks.slide(key, x, isLost ? SWEEP.toDealer : SWEEP.toPlayer);
      }
    }
  }

  /** From the table's frame to the hall's. */
  #at(x: number, y: number, z: number) {
    // Only shifts the point. It holds because the group is moved but not turned; a rotated table
    // would need the full transform.
    return { x: this.group.position.x + x, y, z: this.group.position.z + z };
  }
}

/** Settled stakes have keys of their own: they may still be gliding away when the next hand is dealt. */
function handStacks({ hands, phase }: BlackjackView): (ChipStack & { isLost: boolean })[] {
  // The keys depend only on phase and index, so `#moveChips` can call this again at the sweep and
  // name the stacks it set earlier.
  return hands.flatMap((hand, index) => {
    // Must stay within BET_CIRCLE_OFFSET either way, or the square root below gives NaN.
    const x = STACK_SPREAD * handOffset(hands.length, index);
    // All are as far from the rail, which would hide them.
    const z = Math.sqrt(BET_CIRCLE_OFFSET ** 2 - x ** 2);
    // Below 0 the stake goes to the dealer. At 0, as in a push, it goes back to the player with no
    // second stack; above 0 the winnings stand beside it as a stack of their own.
    const won = handWinnings(hand);
    return [
      { key: `${phase === "done" ? "settled" : "stake"}${index}`, x, z, amount: hand.bet, isLost: won < 0 },
      ...(won > 0 ? [{ key: `pay${index}`, x: x + PAY_STACK_ASIDE, z, amount: won, isLost: false }] : []),
    ];
  });
}

/**
 * A settled hand shows its result and what it won or lost; one still in play shows its total, with
 * the advice beneath unless it was doubled.
 */
function handTag(hand: ShownHand, tip: string | null): Pick<SeatLabel, "text" | "sub" | "color"> {
  if (hand.result) {
    const won = handWinnings(hand);
    const sub = hand.result === "push" ? "your bet back" : signedChips(won);
    return { text: hand.result.toUpperCase(), sub, color: netColor(won) };
  }
  // A total over 21 comes back as BUST in the loss colour, whichever colour is passed here.
  const { text, color } = totalTag(hand.total, hand.active ? HUD_COLORS.amber : HUD_COLORS.white);
  const advice = tip ? `strategy: ${tip}` : undefined;
  // A soft 17 reads "soft 17", but a soft 21 reads just "21", and a total over 21 gets no prefix
  // either.
  return {
    text: hand.soft && hand.total < 21 ? `soft ${text}` : text,
    sub: hand.doubled ? "DOUBLED" : advice,
    color,
  };
}

/**
 * 21 is still shown as a number; 22 is the first total that reads BUST.
 */
function totalTag(total: number, color: string): Pick<SeatLabel, "text" | "color"> {
  return total > 21 ? { text: "BUST", color: MESSAGE_COLORS.loss } : { text: String(total), color };
}
