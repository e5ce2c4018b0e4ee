import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { LineChart } from "#ui/kit/charts/LineChart";
import "#ui/theme/tokens.css";
import "#ui/theme/charts.css";

declare global {
  interface Window {
    /** Shows a line through these values; answers the milliseconds until it is on the canvas. */
    drawChart: (values: (number | null)[]) => Promise<number>;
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
  // The library draws once all changes of a turn are known.
  await Promise.resolve();
  // Reading a pixel waits for everything that was drawn.
  document.querySelector("canvas")?.getContext("2d")?.getImageData(0, 0, 1, 1);
  return performance.now() - startedAt;
};
