/*
 * Puts the player before one slot machine, with glowing buttons, a lever to click and a meter that
 * counts up wins. The constructor first gives the group the machine's frame, then works out the
 * camera and label points in the hall from it. In `update`, the buttons follow the game's state
 * and the shown win climbs before the meter is redrawn from it. The game decides what a click
 * does; this view reads its win, message, chips and spinning state.
 */
import { BoxGeometry, type Matrix4, MeshBasicMaterial, Vector3 } from "three";
import { meshAt, placed } from "../../kit/meshes/meshAt";
import { MESSAGE_COLORS } from "../games/session";
import type { SlotsGame } from "../games/slots/SlotsGame";
import { formatChips } from "../hud/chipTexts";
import { makeSlotButton, type RoundButton } from "./parts/buttons";
import { CanvasScreen } from "./parts/CanvasScreen";
import { messageLabel, type SeatLabel, type SeatPose, SeatView } from "./SeatView";
import { slotMeter } from "./screens/slotMeter";

const BUTTONS = [
  { id: "less", label: "BET−", color: "#b45309", x: -0.15, tip: "Bet less (−)" },
  { id: "more", label: "BET+", color: "#b45309", x: 0, tip: "Bet more (+)" },
  { id: "spin", label: "SPIN", color: "#15803d", x: 0.15, tip: "Spin (Space)" },
];
/** The buttons cover the cabinet's plain ones, and clear the reels' casing. */
const DECK = { y: 0.8917, z: 0.2611, tilt: 0.25, pressedDepth: 0.004 };
const METER = { widthPx: 512, heightPx: 176, width: 0.54, hz: 15 };
/**
 * A win's label outlasts a plain message by half a second.
 */
const LABEL_LIFE_S = { win: 3, message: 2.5 };

/** The group stands in the machine's frame, so +z is toward the player. */
export class SlotSeat extends SeatView {
  readonly #game: SlotsGame;
  readonly #pose: SeatPose;
  readonly #meter: CanvasScreen;
  readonly #labelPoint: Vector3;
  readonly #buttons = new Map<string, RoundButton>();
  /** Counts up to the win. */
  #shownWin = 0;

  constructor(game: SlotsGame, machineFrame: Matrix4) {
    super();
    this.#game = game;
    // Must come before `inHall` is used, which converts through this transform. The results are
    // fixed points, so moving the group later would leave the camera and labels behind.
    this.group.applyMatrix4(machineFrame);
    const inHall = (y: number, ahead: number) => this.group.localToWorld(new Vector3(0, y, ahead));
    this.#pose = { eye: inHall(1.27, 0.95), look: inHall(1.16, 0.12), fov: 62 };
    this.#labelPoint = inHall(1.49, 0.2);

    // The meter reads the count through a function, so it gets the current value, rounded down to
    // whole chips.
    this.#meter = new CanvasScreen(
      METER,
      slotMeter(game, () => Math.floor(this.#shownWin)),
    );
    this.group.add(placed(this.#meter.mesh, 0, 1.37, 0.153));
    for (const { id, label, color, x, tip } of BUTTONS) {
      const mesh = placed(makeSlotButton(label, color), x, DECK.y, DECK.z).rotateX(DECK.tilt);
      this.#buttons.set(id, mesh);
      this.addSpot({ mesh, id, tip: () => tip, isLive: () => !game.spinning });
    }
    // An unseen box that a raycaster still hits, larger than a thin target would be and so easier
    // to click.
    this.addSpot({
      mesh: meshAt(
        new BoxGeometry(0.2, 0.62, 0.2),
        new MeshBasicMaterial({ visible: false }),
        0.36,
        1.22,
        0.05,
      ),
      id: "lever",
      tip: () => "Pull the lever",
      // Unlike the buttons, which stay live between spins, the lever goes dead when the chips
      // don't cover the bet.
      isLive: () => !game.spinning && game.chips >= game.bet,
    });
  }

  view(): SeatPose {
    return this.#pose;
  }

  update(dt: number, time: number): void {
    for (const [id, button] of this.#buttons) {
      button.material.emissiveIntensity = this.#glowOf(id, time);
      // Hovering alone sinks the button by 0.004; it is set directly, without easing.
      button.position.y = DECK.y - (this.hovered === id ? DECK.pressedDepth : 0);
    }
    const amount = this.#game.win?.amount ?? 0;
    // Big wins take about two thirds of a second: 100 chips climb by 2.4 in a frame of 0.016 s.
    // Small ones gain at least 1 a frame, so 10 chips take ten frames. With no win the amount is
    // 0, which resets the count.
    this.#shownWin = Math.min(amount, this.#shownWin + Math.max(1, 1.5 * amount * dt));
    this.#meter.update(dt, time);
  }

  override labels(): SeatLabel[] {
    const { win, msg } = this.#game;
    // While there is a win its label replaces any message, as both would stand at the same point.
    if (!win) return msg ? [messageLabel(msg, this.#labelPoint, LABEL_LIFE_S.message)] : [];
    const text = `WIN ${formatChips(win.amount)}`;
    return [
      messageLabel({ text, color: MESSAGE_COLORS.win, age: win.age }, this.#labelPoint, LABEL_LIFE_S.win),
    ];
  }

  /**
   * Spinning is tested first, so even a hovered button goes dim while it can't be used. At rest,
   * "spin" pulses between 0.6 and 1 and the others hold 0.5.
   */
  #glowOf(id: string, time: number): number {
    if (this.#game.spinning) return 0.15;
    if (this.hovered === id) return 1.4;
    return id === "spin" ? 0.8 + 0.2 * Math.sin(4 * time) : 0.5;
  }
}
