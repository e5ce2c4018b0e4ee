import type { SeatRecord } from "#model/agents/seats/seatRecord";
import type { Rng } from "../../kit/random";
import type { CrewWorker } from "../crew/CrewWorker";
import type { Say } from "../FloorBubbles";
import type { Shoe } from "../games/blackjack/Shoe";
import type { CasinoSave } from "../games/casinoSave";
import type { CasinoHall } from "../hall/CasinoHall";
import type { AgentPlayNode } from "../plan/floorGraph";
import type { FloorPoint } from "../plan/floorPoint";
import type { PlaySpot } from "../plan/playSpots";

/** An agent between its tool calls. Times are those of the scene. */
export interface Guest {
  who: SeatRecord;
  readonly avatar: CrewWorker;
  seat: AgentPlayNode | null;
  isFetchingChips: boolean;
  /** At this seat. */
  rounds: number;
  nextRoundAt: number;
  /** The result of a spin that is still turning. */
  pending: { at: number; settle: () => void } | null;
}

export interface GuestPlayHost {
  readonly save: CasinoSave;
  readonly rng: Rng;
  readonly floor: Pick<
    CasinoHall,
    "setBjCards" | "rouletteBusy" | "spinRoulette" | "pullLever" | "spinSlot" | "slotWin"
  >;
  readonly say: Say;
  time(): number;
  persist(): void;
  shoe(table: number): Shoe;
  dealerDeals(table: number): void;
  /** Where the user is seated. */
  userSpot(): Pick<PlaySpot, "kind" | "table"> | null;
  sfx(kind: "roulette" | "slots" | "bell", at: FloorPoint, seconds: number): void;
}
