/*
 * Turns queued beats into work for a smith, who walks to the anvil, hammers, announces the beat
 * and, unless it was a loss, carries off a chip. Script logs take a shorter path: scriptLog writes
 * one line to the feed at once and lets a smith speak it if one is found. Its pause limits script
 * lines only and doesn't hold up the beats.
 */
import { formatCount } from "#ui/kit/shortFormatters";
import { clipText } from "../../../kit/beats/activityTexts";
import type { RoomBeat } from "../../../kit/beats/roomBeat";
import type { CrewWorker } from "../../crew/CrewWorker";
import { act, type CrewStep, go, work } from "../../crew/crewSteps";
import { Cooldown, type SparkBurst, type Staging } from "../Staging";

/**
 * Picked by the beat's tone: "loss" gets the short, grey version, any other tone the long, orange
 * one.
 */
const HAMMERING = {
  success: { seconds: 1.5, sparks: { color: "#FDBA74", count: 8, speed: 1.8, lift: 2 } },
  failure: { seconds: 0.9, sparks: { color: "#9CA3AF", count: 8, speed: 1.8, lift: 2 } },
};
const CHIP_SPARKS: SparkBurst = { color: "#FDE68A", count: 20, speed: 2.6, lift: 2.4, raise: 0.1 };

const SCRIPT_LINE_GAP_SEC = 6;
const MAX_SCRIPT_NAME_LENGTH = 16;
const MAX_SCRIPT_LINE_LENGTH = 56;

/** The blackjack pit: a smith deals each change of a script or preset into a chip, and reads out scripts' logs. */
export class ForgeTasks {
  readonly beats: RoomBeat[] = [];
  /** Also those that a burst pushed out of the queue. */
  beatsReceived = 0;
  readonly #scriptLinePause: Cooldown;
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
    this.#scriptLinePause = new Cooldown(staging.clock);
  }

  get sign(): string {
    // Counts what was received, not what is queued, so the sign doesn't fall as beats are worked
    // off.
    return this.beatsReceived > 0 ? formatCount(this.beatsReceived, "update") : "idle";
  }

  /** A batch that comes too soon after another is lost. */
  scriptLog(name: string | null, lines: readonly unknown[]): void {
    // The last line with visible text wins. From ["start", 7, "  "] this is "start", since the
    // number and the blank string are passed over. A batch with no such line returns below without
    // starting the pause.
    const line = lines.findLast((line) => typeof line === "string" && line.trim() !== "");
    if (!line || !this.#scriptLinePause.isOver) return;
    this.#scriptLinePause.start(SCRIPT_LINE_GAP_SEC);
    const { host } = this.#staging;
    const script = name ? `${name.slice(0, MAX_SCRIPT_NAME_LENGTH)}: ` : "";
    // The name was cut first, so a long one can't use up the whole length; the icon and the name
    // count towards the limit too.
    const text = clipText(`📜 ${script}${line}`, MAX_SCRIPT_LINE_LENGTH);
    const smith = this.#staging.worker("smith");
    host.log(text, "forge");
    if (smith) host.say(smith, text, "forge");
    host.activity("forge", 0.5);
  }

  update(): void {
    this.#staging.dispatch(this.beats, "smith", this.#forgeSteps);
  }

  /**
   * An arrow function in a field, so that `this` still holds when update passes it to dispatch.
   */
  readonly #forgeSteps = (beat: RoomBeat, smith: CrewWorker): CrewStep[] => {
    const staging = this.#staging;
    const { floor } = staging.host;
    const isSuccess = beat.tone !== "loss";
    const { seconds, sparks } = HAMMERING[isSuccess ? "success" : "failure"];
    return [
      go("forge.anvil"),
      work("hammer", seconds, () => {
        floor.dealSnap();
        staging.burst(floor.dealSpot, sparks);
        staging.host.activity("forge", 0.6);
      }),
      act(() => {
        staging.announce(smith, beat, 3.2);
        if (isSuccess) this.#deliverChip(smith, beat);
      }),
    ];
  };

  #deliverChip(smith: CrewWorker, { deploy }: RoomBeat): void {
    const staging = this.#staging;
    staging.burst(staging.host.floor.dealSpot, CHIP_SPARKS);
    // The chip is in hand before the route is assigned. A deploy decides both its colour and where
    // it goes: the rack instead of the outbox.
    smith.pickUp(staging.host.kit.chip(deploy ? "#2DD4BF" : "#F59E0B"));
    smith.assign(deploy ? staging.toRack(smith) : staging.toOutbox(smith));
  }
}
