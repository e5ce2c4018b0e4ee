import { useState } from "react";
import type { ChartRange, CrossVenueMatch } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { useAction } from "#ui/kit/useAction";
import { useNewest } from "#ui/kit/useNewest";
import { useOnChange } from "#ui/kit/useOnChange";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";

export interface CrossVenue {
  isOn: boolean;
  /** Null while the comparison is switched off. */
  result: CrossVenueMatch | null;
  isBusy: boolean;
  /** Switches the comparison on and asks. */
  run(): void;
  switchOff(): void;
}

/** Compares one market with the same question on the second venue, when the user wants it. */
export function useCrossVenue(conditionId: string, range: ChartRange): CrossVenue {
  const [isOn, setIsOn] = useState(false);
  const [result, setResult] = useState<CrossVenueMatch | null>(null);
  const isEngineRunning = useBackendRunning();
  const awaitedRange = useNewest(isOn ? range : null);
  const { isBusy, run } = useAction();

  const compare = async () => {
    // The host would answer with a note, which stays when the engine runs again.
    if (!isEngineRunning) throw new Error("Backend not running");
    const match = await tavrek.terminal.crossVenue(conditionId, range);
    // Named after the request, since a reply may leave it out.
    if (awaitedRange.current === range) setResult({ ...match, interval: range });
  };
  const ask = () => void run(compare, { isUrgent: true });
  useOnChange(range, () => isOn && ask());

  return {
    isOn,
    result: isOn && isEngineRunning ? result : null,
    isBusy: isOn && isBusy,
    run: () => {
      setIsOn(true);
      ask();
    },
    switchOff: () => setIsOn(false),
  };
}
