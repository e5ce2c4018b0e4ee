/*
 * Feeds one queue of beats from two sides: beats put there from outside, and those that the hourly
 * check of the runners' schedules adds. While no spin is under way, update offers the queue to an
 * engineer who works at the panel. The steps start the wheel, stop it, announce the beat and take
 * a tablet to the bridge. One flag spans the whole errand, so the single wheel serves one beat at
 * a time.
 */
import { formatCount } from "#ui/kit/shortFormatters";
import type { RoomBeat } from "../../../kit/beats/roomBeat";
import {
  activeRunnerSlots,
  type CryptoRunner,
  changedRunnerSlots,
  type RunnerSlot,
  runnerSlotText,
} from "../../../kit/beats/runnerSlots";
import { pushCapped } from "../../../kit/pushCapped";
import type { CrewWorker } from "../../crew/CrewWorker";
import { act, type CrewStep, go, work } from "../../crew/crewSteps";
import { Cooldown, MAX_QUEUED_BEATS, type Staging } from "../Staging";

/**
 * Both the place to walk to and the home that marks an engineer as fit for the job.
 */
const PANEL = "optimizer.panel";
const SCHEDULE_CHECK_SEC = 1;

/** The roulette room: an engineer spins the wheel for each result or change of shift, and reports to the boss. */
export class OptimizerTasks {
  readonly beats: RoomBeat[] = [];
  runners: readonly CryptoRunner[] = [];
  readonly #schedulePause: Cooldown;
  #lastCheck: { hour: number; slots: Map<string, RunnerSlot> } | null = null;
  #isOptimizing = false;
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
    this.#schedulePause = new Cooldown(staging.clock);
  }

  get sign(): string {
    // A runner without a schedule counts as 0: schedules of 3, none and 2 entries add up to 5.
    const slots = this.runners.reduce((sum, { schedule }) => sum + (schedule?.length ?? 0), 0);
    return slots > 0 ? formatCount(slots, "slot") : "idle";
  }

  update(): void {
    if (this.#schedulePause.isOver) this.#checkSchedule();
    if (!this.#isOptimizing) this.#staging.dispatch(this.beats, "engineer", this.#optimize, worksAtPanel);
  }

  /** Only the turn of an hour is announced, not a timetable that was edited. */
  #checkSchedule(): void {
    const hour = new Date(this.#staging.now()).getUTCHours();
    const slots = activeRunnerSlots(this.runners, hour);
    const before = this.#lastCheck;
    // Stored before the early return, so edits within the hour become the new baseline without a
    // word. At the turn from 11 to 12 UTC, the slots of 12 are compared with those last seen in
    // hour 11. The very first check only sets the baseline.
    this.#lastCheck = { hour, slots };
    this.#schedulePause.start(SCHEDULE_CHECK_SEC);
    if (!before || before.hour === hour) return;
    for (const slot of changedRunnerSlots(before.slots, slots)) {
      const text = runnerSlotText(slot, hour);
      pushCapped(this.beats, { room: "optimizer", text, log: text, tone: "opt" }, MAX_QUEUED_BEATS);
    }
  }

  readonly #optimize = (beat: RoomBeat, engineer: CrewWorker): CrewStep[] => {
    const { host } = this.#staging;
    // Set while the steps are being built, before the walk begins, so the next update can't send a
    // second engineer. Only the last act clears it, so that act has to run before another beat can
    // start.
    this.#isOptimizing = true;
    return [
      go(PANEL),
      act(() => {
        host.floor.setSpinning(true);
        host.activity("optimizer", 1);
      }),
      work("type", 2),
      act(() => {
        host.floor.setSpinning(false);
        this.#staging.announce(engineer, beat);
        engineer.pickUp(host.kit.tablet());
      }),
      go("bridge.report"),
      work("grab", 0.3),
      act(() => {
        engineer.drop();
        this.#isOptimizing = false;
        host.floor.pelkoHop = 0.8;
      }),
    ];
  };
}

function worksAtPanel({ home }: CrewWorker): boolean {
  return home === PANEL;
}
