/*
 * Shows the casino in the shared live-view shell, which gets the function that creates the scene,
 * not a finished scene, along with the casino's own texts.
 */
import { LiveViewShell } from "../kit/shell/LiveViewShell";
import { createCasinoScene } from "./CasinoScene";

export function CasinoView() {
  return (
    <LiveViewShell
      create={createCasinoScene}
      hint="drag to pan · scroll to zoom · click an area to follow it · Walk to play the tables"
      loading="Opening the casino…"
      tourLabel="Tour"
      tourTitle="Camera tours the busiest tables"
      frameBg="#07040a"
      wantsAutopilot
      wantsSportsbook
      walkKeys="Space jump · 1–6 hotbar · F or click to use"
    />
  );
}
