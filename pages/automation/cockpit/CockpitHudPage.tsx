import { useEffect, useRef } from "react";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useApp } from "#ui/shell/store/useApp";
import { hudChartLoop } from "./canvas/hudChartLoop";
import { hudCache, useHudPolls } from "./hudCache";
import { measureBookGapCents } from "./hudFigures";
import { formatInterval } from "./hudFormats";
import { LogPanel, PositionsPanel, TracePanel } from "./panels/activityPanels";
import { ChartPanel } from "./panels/ChartPanel";
import { FieldPanel } from "./panels/FieldPanel";
import { HudTicker } from "./panels/HudTicker";
import { FeedHealthPanel, FillsPanel, GaugePanel, SessionPanel } from "./panels/summaryPanels";
import "./cockpitHudStyles.css";

/** A heads-up display of the running engines. It only shows: nothing here sends an order or changes a setting. */
export function CockpitHudPage({ title }: PageProps) {
  const { snapshot, status } = useHudPolls() ?? {};
  const interval = useApp(({ config }) => formatInterval(config?.crypto15mInterval));
  const { sparkline, gauge, gaugeValue, chart } = useChartLoop();
  useEffect(focusPageIfLost, []);

  const assets = snapshot?.assets ?? [];
  const recent = status?.recent ?? [];
  const bookGapCents = measureBookGapCents(assets);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    <main tabIndex={0} className="tavrek-hud" aria-label={title}>
      <div className="tavrek-hud-grid">
        <HudTicker assets={assets} />
        <div className="tavrek-hud-center">
          <FieldPanel assets={assets} recent={recent} bookGapCents={bookGapCents} />
          <ChartPanel interval={interval} canvasRef={chart} />
        </div>
        <div className="tavrek-hud-left">
          <SessionPanel canvasRef={sparkline} />
          <GaugePanel assets={assets} interval={interval} canvasRef={gauge} valueRef={gaugeValue} />
          <FillsPanel recent={recent} interval={interval} />
          <FeedHealthPanel snapshot={snapshot} />
        </div>
        <div className="tavrek-hud-right">
          <PositionsPanel open={status?.open ?? []} interval={interval} />
          <LogPanel />
          <TracePanel bookGapCents={bookGapCents} />
        </div>
      </div>
    </main>
  );
}

/** Runs the loop of the three small canvases, and returns the refs that the panels fill for it. */
function useChartLoop() {
  const sparkline = useRef<HTMLCanvasElement>(null);
  const gauge = useRef<HTMLCanvasElement>(null);
  const chart = useRef<HTMLCanvasElement>(null);
  const gaugeValue = useRef<number | null>(null);
  useEffect(
    () =>
      hudChartLoop({ sparkline: sparkline.current, gauge: gauge.current, chart: chart.current }, () => ({
        pnlSeries: hudCache.pnlSeries.getSnapshot(),
        gaugeValue: gaugeValue.current,
        chart: hudCache.chart.getSnapshot(),
      })),
    [],
  );
  return { sparkline, gauge, gaugeValue, chart };
}
