import { listExits } from "#model/agents/goLive/armedEngines";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import { isPaperPosition } from "#model/engine/isOpenPosition";
import { tavrek } from "#ui/bridge";
import { useFreshAnswer } from "./useFreshAnswer";

/** What engines that are off would still sell in Live. */
export function useExits(config: AppConfig): string[] {
  const hasBets = useFreshAnswer(hasCryptoBets, !isAccountLive(config) && !config.crypto15mEnabled);
  // They sell whatever turns out to be there.
  return listExits(config, hasBets ?? true);
}

/** The crypto engine has a stop-loss from the start: without a bet to sell, it isn't worth a word. */
async function hasCryptoBets(): Promise<boolean> {
  const { open } = await tavrek.crypto15m.status();
  return open.some((bet) => !isPaperPosition(bet) && bet.filledContracts !== 0);
}
