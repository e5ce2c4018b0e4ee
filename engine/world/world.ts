import type { PositionManager } from "../bot/positionManager";
import type { WorldCore } from "./worldCore";

/** The one simulation that every method reads and every engine acts in. */
export interface World extends WorldCore {
  readonly positions: PositionManager;
  /** The one instance of a family's own engine: created at its first use, the same ever after. */
  part<Part>(create: (world: World) => Part): Part;
}
