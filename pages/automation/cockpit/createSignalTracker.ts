import type { SignalRecord } from "#model/engine/ledger";

const MAX_NEW_SIGNALS = 8;

/**
 * Returns a function that picks the newest unseen signals from each list it is given. The first list with entries
 * is the past, so nothing in it is new; an empty list starts over.
 */
export function createSignalTracker(): (signals: SignalRecord[]) => SignalRecord[] {
  // Each scanner numbers its own signals.
  const highestIds = new Map<string, number>();
  const isUnseen = ({ source, id }: SignalRecord) => id > (highestIds.get(source) ?? -1);

  return (signals) => {
    if (signals.length === 0) highestIds.clear();
    const unseen = highestIds.size === 0 ? [] : signals.filter(isUnseen);
    for (const signal of signals) {
      if (isUnseen(signal)) highestIds.set(signal.source, signal.id);
    }
    return unseen.slice(0, MAX_NEW_SIGNALS);
  };
}
