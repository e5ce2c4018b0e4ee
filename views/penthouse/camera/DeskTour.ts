import { cycled } from "../../kit/cycled";

export type TourStop = { kind: "overview" | "wall" | "skyline" } | { kind: "desk"; id: string };

const OVERVIEW: TourStop = { kind: "overview" };
const HOLD_S = { overview: 9, other: 6.5 };

/** Goes round the overview, each desk, the video wall and the skyline. */
export class DeskTour {
  stop: TourStop = OVERVIEW;
  readonly #deskIds: () => string[];
  #age = 0;
  #index = 0;

  constructor(deskIds: () => string[]) {
    this.#deskIds = deskIds;
  }

  /** Opens with the overview, and then goes on where the last tour ended. */
  begin(): void {
    this.#show(OVERVIEW);
  }

  /** The round keeps its place. */
  cutTo(id: string): void {
    if (this.stop.kind !== "desk" || this.stop.id !== id) this.#show({ kind: "desk", id });
  }

  update(dt: number): void {
    this.#age += dt;
    if (this.#age <= (this.stop === OVERVIEW ? HOLD_S.overview : HOLD_S.other)) return;
    const desks = this.#deskIds().map((id): TourStop => ({ kind: "desk", id }));
    const round: [TourStop, ...TourStop[]] = [OVERVIEW, ...desks, { kind: "wall" }, { kind: "skyline" }];
    this.#index = (this.#index + 1) % round.length;
    this.#show(cycled(round, this.#index));
  }

  #show(stop: TourStop): void {
    this.stop = stop;
    this.#age = 0;
  }
}
