import type { StandingInstruction } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { useEngineData } from "../store/useEngineData";

const REFRESH_MS = 5000;

/** The armed standing instructions, without those that guard paper contracts; null while the engine can't say. */
export function useArmedInstructions(): StandingInstruction[] | null {
  const readArmed = async () => {
    const { instructions, error } = await tavrek.terminal.standing({ action: "list" });
    return error ? null : instructions.filter(({ armed, paper }) => armed && !paper);
  };
  return useEngineData(["armedInstructions"], readArmed, { everyMs: REFRESH_MS }).current;
}

/** How many of them would sell on their own; alerts don't count. */
export function useArmedStopCount(): number | null {
  const stops = useArmedInstructions()?.filter(({ kind }) => kind === "stopLoss" || kind === "takeProfit");
  return stops?.length ?? null;
}
