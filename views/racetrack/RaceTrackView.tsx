/*
 * Wraps the race track scene in the shared live view shell, which gets the factory that makes it
 * and the texts around it.
 */
import { LiveViewShell } from "../kit/shell/LiveViewShell";
import { createRaceTrackScene } from "./RaceTrackScene";

export function RaceTrackView() {
  return (
    <LiveViewShell
      create={createRaceTrackScene}
      hint="drag to orbit · scroll to zoom · click a racer to follow it"
      loading="Raising the floodlights…"
      tourLabel="Cinematic"
      tourTitle="Camera rides each runner to the gate, then cuts to the finish"
      frameBg="#04060d"
    />
  );
}
