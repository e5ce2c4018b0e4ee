/*
 * Plays queued backtest beats one at a time on the practice table and shows the best saved run
 * while none has been played. Booking the table, walking there, running and finishing form one
 * chain of steps for a single quant. The booking flag and the last stamp decide whether the
 * library may still write to the table.
 */
import type { RoomBeat } from "../../../kit/beats/roomBeat";
import { isSignificantBacktest, type SavedBacktestRow } from "../../../kit/liveView";
import type { CrewWorker } from "../../crew/CrewWorker";
import { act, type CrewStep, go, work } from "../../crew/crewSteps";
import type { Staging } from "../Staging";

const MAX_SAVED_NAME_LENGTH = 14;

/** The slot hall: a quant replays each backtest on the practice table, which shows the best saved run until then. */
export class BacktestTasks {
  readonly beats: RoomBeat[] = [];
  #library: readonly SavedBacktestRow[] = [];
  /**
   * Covers the quant's walk as well, when the table is reserved but practice has not started.
   */
  #isTableBooked = false;
  /**
   * Once set it is never cleared, so the sign and the table no longer return to the saved runs.
   */
  #lastStamp: string | null = null;
  /**
   * Remembers the last idle text, so snapshots with the same best run don't set it again.
   */
  #shownReadout = "";
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
  }

  get sign(): string {
    if (this.#lastStamp !== null) return `last ${this.#lastStamp}`;
    if (this.#library.length === 0) return "no saved runs";
    // With 2 significant runs among 5 saved, this reads "2/5 edge".
    return `${this.#library.filter(isSignificantBacktest).length}/${this.#library.length} edge`;
  }

  setLibrary(library: readonly SavedBacktestRow[]): void {
    this.#library = library;
    if (this.#lastStamp !== null || this.#isTableBooked) return;
    const [title, text] = idleReadout(library);
    const readout = `${title}|${text}`;
    if (readout !== this.#shownReadout) this.#staging.host.floor.setPracticeIdle(title, text);
    this.#shownReadout = readout;
  }

  update(): void {
    if (this.#isTableBooked || this.#staging.host.floor.practiceRunning) return;
    this.#staging.dispatch(this.beats, "quant", this.#bookTable);
  }

  /**
   * An arrow function, because dispatch calls it detached and it still needs this.
   */
  readonly #bookTable = (beat: RoomBeat, quant: CrewWorker): CrewStep[] => {
    const { host } = this.#staging;
    const { series = [], holo = "BACKTEST", pass = null, stamp } = beat;
    // A single point draws no curve, so it is treated like an empty series and labelled as such.
    const hasCurve = series.length > 1;
    // Set while the steps are being built, before the quant moves, so the next frame can't send a
    // second one.
    this.#isTableBooked = true;
    return [
      go("backtest.table"),
      act(() => {
        host.floor.startPractice(hasCurve ? series : [], holo, hasCurve ? "" : "no equity curve");
        host.activity("backtest", 1);
      }),
      work("type", 2.5),
      act(() => {
        this.#isTableBooked = false;
        this.#lastStamp = stamp ?? "—";
        host.floor.finishPractice(pass, stamp ?? "");
        this.#staging.announce(quant, beat, 3.6);
      }),
      work(pass ? "cheer" : "look", 1.2),
    ];
  };
}

function idleReadout(library: readonly SavedBacktestRow[]): [title: string, text: string] {
  // toSorted works on a copy and leaves the caller's list in order. An empty library gives no best
  // run.
  const [best] = library.toSorted((a, b) => b.net - a.net);
  if (!best) return ["BACKTEST", "idle · no saved runs"];
  // The sign is written apart from the absolute value: -2.34 becomes "−2.3¢" and 0 becomes
  // "+0.0¢".
  const net = `${best.net >= 0 ? "+" : "−"}${Math.abs(best.net).toFixed(1)}¢`;
  const mark = isSignificantBacktest(best) ? " ✓" : "";
  return ["SAVED · BEST", `${best.name.slice(0, MAX_SAVED_NAME_LENGTH)} ${net}${mark}`];
}
