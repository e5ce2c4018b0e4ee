import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import uPlot from "uplot";
import { LineChart } from "#ui/kit/charts/LineChart";
import "#ui/theme/tokens.css";
import "#ui/theme/charts.css";

declare global {
  interface Window {
    /** Shows a line through these values; answers the milliseconds until it is on the canvas. */
    drawChart: (values: (number | null)[]) => Promise<number>;
    /** The same with the library alone: a halo and a filled line on a canvas of the same size. */
    drawBareChart: (values: (number | null)[]) => Promise<number>;
  }
}

document.body.style.width = "700px";
const root = createRoot(document.body.appendChild(document.createElement("div")));

window.drawChart = async (values) => {
  const xs = values.map((_, index) => index);
  const lines = [{ name: "Price", values }];
  const startedAt = performance.now();
  flushSync(() =>
    root.render(
      <LineChart
        label="Price"
        xs={xs}
        lines={lines}
        yRange={[0, 100]}
        formatHeading={(index) => `Point ${index}`}
        formatValue={(value) => (value === null ? "no trades" : value.toFixed(1))}
        heightPx={360}
      />,
    ),
  );
  return timeUntilDrawn(document.querySelector("canvas"), startedAt);
};

let barePlot: uPlot | undefined;

window.drawBareChart = async (values) => {
  const { clientWidth = 0, clientHeight = 0 } = document.querySelector("canvas") ?? {};
  barePlot ??= new uPlot(
    {
      width: clientWidth,
      height: clientHeight,
      pxAlign: false,
      legend: { show: false },
      axes: [{ show: false }, { show: false }],
      scales: { x: { time: false }, y: { range: [0, 100] } },
      series: [{}, { width: 8, stroke: "#7fd0ff21" }, { width: 1.75, stroke: "#7fd0ff", fill: "#7fd0ff21" }],
    },
    undefined,
    document.body,
  );
  const xs = values.map((_, index) => index);
  const startedAt = performance.now();
  barePlot.setData([xs, values, values]);
  return timeUntilDrawn(barePlot.ctx.canvas, startedAt);
};

async function timeUntilDrawn(canvas: HTMLCanvasElement | null, startedAt: number): Promise<number> {
  // The library draws in a microtask.
  await Promise.resolve();
  // Reading a pixel waits for everything that was drawn.
  canvas?.getContext("2d")?.getImageData(0, 0, 1, 1);
  return performance.now() - startedAt;
}
