/*
 * Gathers the readings of markets, crypto status and profit, and spreads them over the panels.
 * Data takes two paths: props feed the panels, while the three small canvases are drawn by a loop
 * that reads refs and the hudChart store at its own pace. Each new market reading advances that
 * store, and the loop picks it up at a later frame. Readings keep their last value through a
 * failure, so the ticker gets the oldest of their times.
 */
import { useEffect, useRef } from "react";
import type { PnlPoint } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { useCryptoMarkets, useCryptoStatus } from "../crypto/cryptoReadings";
import { oldestOf } from "../widgets/oldestOf";
import { hudChartLoop } from "./canvas/hudChartLoop";
import { advanceHudChart, hudChart } from "./hudChart";
import { measureBookGapCents } from "./hudFigures";
import { formatInterval } from "./hudFormats";
import { LogPanel, PositionsPanel, TracePanel } from "./panels/activityPanels";
import { ChartPanel } from "./panels/ChartPanel";
import { FieldPanel } from "./panels/FieldPanel";
import { HudTicker } from "./panels/HudTicker";
import { FeedHealthPanel, FillsPanel, GaugePanel, SessionPanel } from "./panels/summaryPanels";
import "./cockpitHudStyles.css";

const PNL_PERIOD_MS = 30_000;
/**
 * Used in the query key as well as in the request, so the two cannot drift apart.
 */
const PNL_HOURS = 24;

/** A heads-up display of the running engines. It only shows: nothing here sends an order or changes a setting. */
export function CockpitHudPage({ title }: PageProps) {
  // Only the feed panel gets current, so that a feed is not shown as live when its reading is
  // merely the last one known.
  const { current, last: markets, asOf } = useCryptoMarkets();
  const status = useCryptoStatus();
  const pnlSeries = useEngineData(["pnlSeries", PNL_HOURS], () => tavrek.data.pnlSeries(PNL_HOURS), {
    everyMs: PNL_PERIOD_MS,
    followsAccount: true,
  });
  const positionsAsOf = useApp(({ positionsStatus }) => positionsStatus.asOf);
  const interval = useConfig(({ crypto15mInterval }) => formatInterval(crypto15mInterval));
  const { sparkline, gauge, gaugeValue, chart } = useChartLoop(pnlSeries.last);
  useEffect(focusPageIfLost, []);
  // Depends on markets alone, so a render for another reason does not advance the chart again with
  // the same reading.
  useEffect(() => {
    if (markets) hudChart.set(advanceHudChart(hudChart.getSnapshot(), markets.assets));
  }, [markets]);

  const assets = markets?.assets ?? [];
  const recent = status.last?.recent ?? [];
  // Stays null until there is a snapshot, so that an unknown gap is not taken for one of zero.
  const bookGapCents = markets && measureBookGapCents(assets);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    <main tabIndex={0} className="tavrek-hud" aria-label={title}>
      <div className="tavrek-hud-grid">
        <HudTicker assets={assets} asOf={oldestOf(asOf, status.asOf, pnlSeries.asOf, positionsAsOf)} />
        <div className="tavrek-hud-center">
          <FieldPanel assets={assets} recent={recent} bookGapCents={bookGapCents} />
          <ChartPanel interval={interval} isDated={markets !== null} canvasRef={chart} />
        </div>
        <div className="tavrek-hud-left">
          <SessionPanel canvasRef={sparkline} />
          <GaugePanel assets={assets} interval={interval} canvasRef={gauge} valueRef={gaugeValue} />
          <FillsPanel recent={recent} interval={interval} />
          <FeedHealthPanel markets={current} />
        </div>
        <div className="tavrek-hud-right">
          <PositionsPanel open={status.last?.open ?? []} interval={interval} />
          <LogPanel />
          <TracePanel bookGapCents={bookGapCents} />
        </div>
      </div>
    </main>
  );
}

/** Runs the loop of the three small canvases, and returns the refs that the panels fill for it. */
function useChartLoop(pnlSeries: PnlPoint[] | null) {
  const sparkline = useRef<HTMLCanvasElement>(null);
  const gauge = useRef<HTMLCanvasElement>(null);
  const chart = useRef<HTMLCanvasElement>(null);
  // Written by the gauge panel and read by the loop; as a ref it changes without a render.
  const gaugeValue = useRef<number | null>(null);
  // The loop below starts once and would otherwise keep the series of the first render in its
  // closure.
  const newestPnlSeries = useRef(pnlSeries);
  useEffect(() => {
    newestPnlSeries.current = pnlSeries;
  }, [pnlSeries]);
  // Runs after the panels have mounted, when the refs hold their canvases. These are read once, so
  // the panels must keep the same canvas elements while the page is shown. The function that
  // hudChartLoop returns serves as the cleanup.
  useEffect(
    () =>
      hudChartLoop({ sparkline: sparkline.current, gauge: gauge.current, chart: chart.current }, () => ({
        pnlSeries: newestPnlSeries.current,
        gaugeValue: gaugeValue.current,
        chart: hudChart.getSnapshot(),
      })),
    [],
  );
  return { sparkline, gauge, gaugeValue, chart };
}
