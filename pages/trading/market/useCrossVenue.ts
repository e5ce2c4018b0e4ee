import { useState } from "react";
import type { ChartRange, CrossVenueMatch } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useEngineData } from "#ui/shell/store/useEngineData";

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
  const toast = useToast();
  const [askedAt, setAskedAt] = useState<number | null>(null);
  const isOn = askedAt !== null;
  const { current, standIn, loading } = useEngineData(
    ["crossVenue", conditionId, range, askedAt],
    async () => {
      try {
        // Named after the request, since a reply may leave it out.
        return { ...(await tavrek.terminal.crossVenue(conditionId, range)), interval: range };
      } catch (error) {
        toast.error(friendlyError(error));
        throw error;
      }
    },
    { isEnabled: isOn, keepsPrevious: true },
  );
  return {
    isOn,
    result: isOn ? (current ?? standIn) : null,
    isBusy: isOn && loading,
    run: () => setAskedAt(Date.now()),
    switchOff: () => setAskedAt(null),
  };
}
