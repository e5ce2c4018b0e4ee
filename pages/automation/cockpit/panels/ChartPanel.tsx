import type { Ref } from "react";
import { useStore } from "#ui/state/store";
import { hudCache } from "../hudCache";
import { HudPanel } from "./HudPanel";

export function ChartPanel({ interval, canvasRef }: { interval: string; canvasRef: Ref<HTMLCanvasElement> }) {
  const { sym, nowStr, active } = useStore(hudCache.chart, ({ head }) => head);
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
        aria-label={`${subject} over the last five minutes`}
      />
    </HudPanel>
  );
}
