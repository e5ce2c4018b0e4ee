import { useCallback, useEffect, useRef, useState } from "react";
import type { TrackTab } from "../../../ui/kit/tables/terminalTables";
import { pollWhileVisible } from "../../../ui/shell/store/pollWhileVisible";
import { useEngineRunning } from "../useEngineRunning";
import { listPartsOf, readPart, type TrackData, type TrackPart } from "./readTrackData";

const REFRESH_MS = 12_000;

/** What the open tab shows, read again and again; parts of other tabs rest. A part is missing until it was read. */
export function useTrackData(tab: TrackTab): Partial<TrackData> & { reload: () => Promise<void> } {
  const isEngineRunning = useEngineRunning();
  const [data, setData] = useState<Partial<TrackData>>({});
  const loadCount = useRef(0);
  const shownLoads = useRef<Partial<Record<TrackPart, number>>>({});

  const reload = useCallback(async () => {
    loadCount.current += 1;
    const load = loadCount.current;
    const readAndShow = async (part: TrackPart) => {
      const answer = await readPart(part);
      // Loads may overtake each other: what was asked before a change must not undo it on screen.
      if (answer === null || load < (shownLoads.current[part] ?? 0)) return;
      shownLoads.current[part] = load;
      setData((data) => ({ ...data, [part]: answer }));
    };
    await Promise.all(listPartsOf(tab).map(readAndShow));
  }, [tab]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: an engine that starts or stops changes every answer
  useEffect(() => {
    const first = reload();
    return pollWhileVisible(async () => {
      await first;
      await reload();
    }, REFRESH_MS);
  }, [reload, isEngineRunning]);

  return { ...data, reload };
}
