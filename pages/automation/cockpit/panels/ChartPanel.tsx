import type { Ref } from "react";
import { useStore } from "#ui/state/store";
import { hudChart } from "../hudChart";
import { HudPanel } from "./HudPanel";

interface ChartPanelProps {
  interval: string;
  canvasRef: Ref<HTMLCanvasElement>;
}

export function ChartPanel({ interval, canvasRef }: ChartPanelProps) {
  const { sym, nowStr, active } = useStore(hudChart, ({ head }) => head);
  const subject = active ? "MODEL PROB × REAL-BOOK" : "SPOT MOMENTUM";
  const windowText = active ? `${interval.toUpperCase()} WINDOW` : `· ${interval} idle`;
  return (
    <HudPanel
      label={
        <>
          {subject} — <span className="tavrek-hud-accent">{sym}</span> {windowText}
        </>
      }
      tag={<b>{nowStr}</b>}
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
