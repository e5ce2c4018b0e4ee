/*
 * Puts the poker view together and passes snapshots, activity and user input to its parts.
 * Snapshots go to the table, the seating and the HUD; the table acts through the host built here,
 * which turns its calls into speech, log lines, coins and banners. The frame loop moves the parts
 * on in a fixed order and then draws. Many parts know each other only through callbacks into this
 * class, and those rely on fields that the constructor fills in.
 */
import { makerDomain } from "#model/product/productLinks";
import { aiAnalysisText } from "../kit/beats/activityTexts";
import type { StagedRecord } from "../kit/beats/stagedEvents";
import { SessionHud } from "../kit/hud/SessionHud";
import type { LiveViewController, ViewSnapshot } from "../kit/liveView";
import { defaultRng } from "../kit/random";
import type { PaydayEvent } from "../kit/session/MilestoneTracker";
import { FrameLoop } from "../kit/stage/FrameLoop";
import { LiveScene } from "../kit/stage/LiveScene";
import { Stage } from "../kit/stage/Stage";
import { POKER_PERSONAS } from "./cast/personas";
import { SpeechBubbles } from "./cast/SpeechBubbles";
import { type MemberId, TABLE_MEMBERS } from "./cast/tableMembers";
import { GradePass } from "./GradePass";
import { PokerTable } from "./hands/PokerTable";
import { TABLE_COLORS, type TableHost } from "./hands/tableHost";
import { PokerOverlays } from "./overlays/PokerOverlays";
import { PokerCamera } from "./PokerCamera";
import { PokerWorld } from "./PokerWorld";
import { type PokerExtra, Seating } from "./seats/Seating";
import type { TableSeat } from "./seats/tableSeats";

const PICK_REACH_PX = 90;
const PAYDAY_SHAKE = 0.6;

export function createPokerScene(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
): LiveViewController<PokerExtra> {
  return new PokerScene(canvas, width, height);
}

/** Six trading emotions play the bot's signals as hands of poker, or the user's forecasters their own calls. */
class PokerScene extends LiveScene implements LiveViewController<PokerExtra> {
  readonly #bubbles = new SpeechBubbles(defaultRng);
  readonly #grade = new GradePass();
  readonly #hud = new SessionHud({
    paydayEmoji: "💰",
    brandColors: ["#F6DC9A", "#C9A55A", "#8A6A2A"],
    brandSub: `HIGH STAKES · ${makerDomain}`,
  });
  readonly #camera = new PokerCamera({
    view: this,
    random: defaultRng,
    // These callbacks, like those of the seating, reach fields that are set later in the
    // constructor. They are closures, so building the parts here is fine, but none of them may be
    // called before those fields are set.
    nameOf: (id) => this.#nameOf(id),
    onWalk: (isOn) => this.#setOnFoot(isOn),
  });
  readonly #seating = new Seating({
    now: Date.now,
    setSeats: (seats) => this.#reseat(seats),
    noteAgenda: (ticker, title) => this.#table.noteAgenda(ticker, title),
    log: (text, tone) => this.#hud.log(text, tone),
    showdown: (line, color) => this.#overlays.showdown(line, color),
  });
  readonly #stage: Stage;
  readonly #world: PokerWorld;
  readonly #table: PokerTable;
  readonly #overlays: PokerOverlays;
  /**
   * Seconds of frames played, not the clock: it stands still while the loop does.
   */
  #time = 0;

  protected readonly loop = new FrameLoop(
    "poker",
    (dt) => {
      this.#time += dt;
      // The table goes first, because the world and the camera read its state in the same frame.
      this.#table.update(dt);
      // The world still gets the camera's position from the frame before, as the camera moves
      // last.
      this.#world.update(dt, this.#time, this.#table, this.#camera.camera.position);
      this.#bubbles.update(dt);
      this.#hud.update(dt);
      this.#overlays.update(dt);
      this.#grade.time.value = this.#time;
      // Comes after the world, so that close-ups aim at where the heads are now.
      this.#camera.update(dt, this.#time, this.#stage.aspect, { table: this.#table, world: this.#world });
      this.#stage.draw(() => this.#overlays.draw(this.#time));
    },
    () => this.#stage.finishFrame(),
  );

  constructor(canvas: HTMLCanvasElement, width: number, height: number) {
    super();
    const camera = this.#camera;
    const stage = new Stage(canvas, camera.camera, {
      exposure: 1.15,
      bloom: { strength: 0.5, radius: 0.5, threshold: 0.95 },
      hasShadows: true,
      environmentIntensity: 0.2,
    });
    // Goes in just before the last pass, which must stay last: with three passes the index is 2.
    stage.composer.insertPass(this.#grade, stage.composer.passes.length - 1);
    const world = new PokerWorld(stage.scene, defaultRng);
    // The host takes `world` as an argument because the field isn't set yet at this point.
    const table = new PokerTable({ host: this.#tableHost(world), random: defaultRng, now: Date.now });
    this.#stage = stage;
    this.#world = world;
    this.#table = table;
    this.#overlays = new PokerOverlays({
      stage,
      table,
      world,
      camera,
      bubbles: this.#bubbles,
      hud: this.#hud,
    });
    // Needs the world and the stage in their fields, so it can't move further up. It also gives
    // the stage its first input, the orbit's.
    this.#setOnFoot(false);
    this.setOutput(canvas, width, height);
  }

  protected get modes() {
    return this.#camera.modes;
  }

  dispose(): void {
    // Stopped first, so that no frame can draw with a world or stage that is already disposed of.
    this.loop.stop();
    this.#world.dispose();
    this.#stage.dispose();
  }

  setOutput(canvas: HTMLCanvasElement, width: number, height: number): void {
    const stage = this.#stage;
    stage.setOutput(canvas, width, height);
    // The scales are read after the stage has taken the new output, so the sparks are sized for
    // that and not for the previous one.
    this.#world.sparks.setPixelScale(stage.uiScale * stage.renderScale);
  }

  ingest(snapshot: ViewSnapshot & Partial<PokerExtra>): void {
    this.#table.ingest(snapshot);
    this.#seating.ingest(snapshot);
    this.#hud.ingest(snapshot);
  }

  activity(record: StagedRecord): void {
    const { ev, at } = record;
    // An analysis is noted and logged here, but the seating still gets it, as it gets all other
    // records.
    if (ev.kind === "aiAnalysis") {
      this.#table.noteAnalysis(ev, at);
      this.#hud.log(`🤖 ${aiAnalysisText(ev)}`, "whale");
    }
    this.#seating.activity(record);
  }

  payday(event: PaydayEvent): void {
    this.#hud.payday(event);
    this.#table.payday();
    this.#world.room.chips.rain.start();
    // Overwrites what is left of an earlier shake; the camera lets it fade within 0.4 seconds.
    this.#camera.shake = PAYDAY_SHAKE;
  }

  setWalk(isOn: boolean): void {
    this.#camera.modes.setWalk(isOn);
  }

  #tableHost(world: PokerWorld): TableHost {
    return {
      members: world.members,
      room: world.room,
      say: (who, text, options) => {
        // A line that the bubbles turn down must not show up in the room's feed either. The
        // dealer's lines stay out of it in both cases.
        const isTaken = this.#bubbles.say(who, text, options);
        if (isTaken && who !== "dealer") world.room.feed(`${this.#nameOf(who)}: ${text}`);
        return isTaken;
      },
      clearSpeech: () => this.#bubbles.clear(),
      log: (text, tone) => this.#hud.log(text, tone),
      speaking: (who) => {
        world.speaker = who;
      },
      coins: (count) => world.payIntoPot(count),
      showdown: (hasWon, amount, market) => {
        const color = hasWon ? TABLE_COLORS.called : TABLE_COLORS.folded;
        this.#overlays.showdown(`${hasWon ? "WON" : "LOST"} ${amount} · ${market}`, color);
      },
    };
  }

  #nameOf(id: MemberId): string {
    // A seat's own label wins; without a seat or a label, the persona's name stands in.
    return this.#table.seatOf(id)?.label ?? POKER_PERSONAS[id].name;
  }

  #reseat(seats: readonly TableSeat[] | null): void {
    const { modes } = this.#camera;
    // The table has to know the new seats before the world is arranged from it and before isSeated
    // is asked below. If the followed seat is now empty, following ends.
    this.#table.setSeats(seats);
    this.#world.reseat(this.#table);
    // Someone else may sit there now, whose name the toolbar must show.
    if (modes.followed) modes.follow(this.#table.isSeated(modes.followed) ? modes.followed : null);
  }

  #setOnFoot(isOnFoot: boolean): void {
    const { orbit, walker } = this.#camera;
    this.#world.room.setOnFoot(isOnFoot);
    // Replaces the input as a whole. On foot the mouse and keys belong to the walker, so clicking
    // on a member works from the orbit alone.
    this.#stage.setInput(
      isOnFoot ? walker.attach : (canvas) => orbit.attach(canvas, (event) => this.#click(event)),
    );
  }

  #click(event: PointerEvent): void {
    // Empty seats are left out, so a click near one can't choose a member who isn't there.
    const seated = TABLE_MEMBERS.filter((id) => this.#table.isSeated(id));
    this.#camera.modes.click(
      this.#stage.pick(event, seated, (id) => this.#world.members[id].head, PICK_REACH_PX),
    );
  }
}
