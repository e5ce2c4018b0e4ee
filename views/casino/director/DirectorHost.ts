import type { Object3D } from "three";
import type { SeatRecord } from "#model/agents/seats/seatRecord";
import type { Room } from "../../kit/beats/roomBeat";
import type { Tone } from "../../kit/hud/tones";
import type { SparkParticles } from "../../kit/particles/SparkParticles";
import type { CrewWorker } from "../crew/CrewWorker";
import type { Say } from "../FloorBubbles";
import type { CasinoHall } from "../hall/CasinoHall";
import type { ChipPile } from "../items/ChipPile";
import type { ItemFlights } from "../items/ItemFlights";
import type { ItemKit } from "../items/ItemKit";

export type DirectedHall = Pick<
  CasinoHall,
  | "oddsPing"
  | "ticketPrint"
  | "dealSnap"
  | "slideBet"
  | "tellerHit"
  | "payoutBlink"
  | "cageDeposit"
  | "setSpinning"
  | "postBet"
  | "setPracticeIdle"
  | "startPractice"
  | "finishPractice"
  | "practiceRunning"
  | "dealSpot"
  | "betChute"
  | "tellerPos"
  | "payoutPos"
  | "railSlots"
  | "shelfSlots"
  | "payoutSlots"
  | "alarm"
  | "pelkoHop"
>;

/** All that the director can reach of the scene. */
export interface DirectorHost {
  floor: DirectedHall;
  kit: ItemKit;
  flights: Pick<ItemFlights, "launch">;
  sparks: Pick<SparkParticles, "burst">;
  pile: Pick<ChipPile, "add" | "top">;
  /** The roster in its order, then the agents' avatars as they come and go. */
  crew: readonly CrewWorker[];
  /** The parent of the items that are put down. */
  root: Object3D;
  say: Say;
  log(text: string, tone: Tone): void;
  /** Heats a room's sign. */
  activity(room: Room, level: number): void;
  /** Null while the floor is full. */
  agent(seat: SeatRecord): CrewWorker | null;
}
