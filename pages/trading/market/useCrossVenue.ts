import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { ChartRange, CrossVenueMatch } from "#model/engine/terminalMarkets";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";

export interface CrossVenue {
  isOn: boolean;
  /** The last one stays when the comparison is switched off. */
  result: CrossVenueMatch | null;
  isBusy: boolean;
  /** Switches the comparison on and asks. */
  run(): void;
  switchOff(): void;
}

/** Compares one market with the same question on the second venue, when the user wants it. */
export function useCrossVenue(conditionId: string, range: ChartRange): CrossVenue {
  const toast = useToast();
  const [isOn, setOn] = useState(false);
  const [result, setResult] = useState<CrossVenueMatch | null>(null);
  const [awaitedCount, setAwaitedCount] = useState(0);
  const newestRequest = useRef(0);

  const run = async () => {
    newestRequest.current += 1;
    const request = newestRequest.current;
    setOn(true);
    setAwaitedCount((count) => count + 1);
    try {
      const answer = await tavrek.terminal.crossVenue(conditionId, range);
      // Named after the request, since a reply may leave it out.
      if (request === newestRequest.current) setResult(answer && { ...answer, interval: range });
    } catch (error) {
      if (request === newestRequest.current) toast.error(friendlyError(error));
    }
    setAwaitedCount((count) => count - 1);
  };
  const followRange = useEffectEvent(() => {
    if (isOn) void run();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new range needs a new comparison
  useEffect(() => followRange(), [range]);

  const switchOff = () => {
    newestRequest.current += 1;
    setOn(false);
  };
  return { isOn, result, isBusy: awaitedCount > 0, run, switchOff };
}
