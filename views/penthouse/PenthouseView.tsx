/*
 * Shows the penthouse office in the shared live view shell. The scoreboard and the acting config
 * come from hooks, go into one `extra` object, and are handed to the shell beside the function
 * that creates the scene.
 */
import { useMemo } from "react";
import { useActingConfig } from "#ui/shell/ai/useActingConfig";
import { LiveViewShell } from "../kit/shell/LiveViewShell";
import { useScoreboard } from "../kit/useScoreboard";
import { createPenthouseScene } from "./PenthouseScene";
import { NIGHT_COLOR } from "./room/PenthouseRoom";
import type { PenthouseExtra } from "./rules/Office";

export function PenthouseView() {
  const scoreboard = useScoreboard({ reloadsAfterForecast: true });
  const config = useActingConfig();
  // Without the memo, each render would hand the shell a new object, even with both values
  // unchanged.
  const extra = useMemo((): PenthouseExtra => ({ scoreboard, config }), [scoreboard, config]);
  return (
    <LiveViewShell
      create={createPenthouseScene}
      hint="your agents · drag to look around · scroll to zoom · click a desk to sit in"
      loading="Turning the monitors on…"
      tourLabel="Cinematic"
      tourTitle="Cuts to whichever agent just called a tool, then round the desks, the wall and the view"
      frameBg={NIGHT_COLOR}
      walkKeys="E lean in at a desk · the elevator is the way out"
      extra={extra}
    />
  );
}
