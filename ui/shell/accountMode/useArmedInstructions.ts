import type { StandingInstruction } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { useFreshAnswer } from "./useFreshAnswer";

/** The armed standing instructions, without those that guard paper contracts; null while the engine can't say. */
export function useArmedInstructions(): StandingInstruction[] | null {
  return useFreshAnswer(readArmed);
}

/** How many of them would sell on their own; alerts don't count. */
export function useArmedStopCount(): number | null {
  const stops = useArmedInstructions()?.filter(({ kind }) => kind === "stopLoss" || kind === "takeProfit");
  return stops?.length ?? null;
}

async function readArmed(): Promise<StandingInstruction[] | null> {
  const { instructions, error } = await tavrek.terminal.standing({ action: "list" });
  return error ? null : instructions.filter(({ armed, paper }) => armed && !paper);
}
