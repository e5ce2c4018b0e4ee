/*
 * Frames the chart's canvas with a heading and the current figure. The head in the store decides
 * whether the wording is about the model or the spot price. Drawing is left to whoever passes
 * canvasRef.
 */
import type { Ref } from "react";
import { missingMark } from "#ui/kit/formatters";
import { useStore } from "#ui/state/store";
import { hudChart } from "../hudChart";
import { HudPanel } from "./HudPanel";

interface ChartPanelProps {
  interval: string;
  /** False while the chart's last point has no time beside it. */
  isDated: boolean;
  canvasRef: Ref<HTMLCanvasElement>;
}

export function ChartPanel({ interval, isDated, canvasRef }: ChartPanelProps) {
  const { sym, nowStr, active } = useStore(hudChart, ({ head }) => head);
  const subject = active ? "MODEL PROB × REAL-BOOK" : "SPOT MOMENTUM";
  // With an interval of 15m this reads "15M WINDOW" or "· 15m idle".
  const windowText = active ? `${interval.toUpperCase()} WINDOW` : `· ${interval} idle`;
  return (
    <HudPanel
      label={
        <>
          {subject} — <span className="tavrek-hud-accent">{sym}</span> {windowText}
        </>
      }
      tag={<b>{isDated ? nowStr : missingMark}</b>}
    >
      <canvas
        ref={canvasRef}
        className="tavrek-hud-chart"
        role="img"
        aria-label={`${subject} over five minutes`}
      />
    </HudPanel>
  );
}
