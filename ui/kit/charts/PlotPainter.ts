/*
 * Draws series with uPlot on ranges that the data dictates. A series takes one uPlot series for
 * each layer of its shape; the constructor and `toAlignedData` expand the layers in the same
 * order, which keeps every column with its layer. Ranges and tones are read from `#data` through
 * callbacks, so new data needs no new plot.
 */
import uPlot from "uplot";
import type { BarTone, PlotData } from "./plotData";
import { seriesLayers } from "./seriesLayers";

/** Padding for the glow; the stylesheet extends the canvas by as much. */
const GLOW_PX = 8;

/** Draws a plot whose values change; a change of the series' shapes needs a new painter. */
export class PlotPainter {
  #data: PlotData;
  readonly #plot: uPlot;

  constructor(host: HTMLElement, data: PlotData, onHover: (index: number | null) => void) {
    this.#data = data;
    const style = getComputedStyle(host);
    this.#plot = new uPlot(
      {
        width: host.clientWidth,
        height: host.clientHeight,
        padding: [GLOW_PX, GLOW_PX, GLOW_PX, GLOW_PX],
        pxAlign: false,
        legend: { show: false },
        axes: [{ show: false }, { show: false }],
        cursor: { x: false, y: false, points: { show: false }, drag: { x: false, y: false } },
        scales: {
          x: { time: false, range: () => [...this.#data.xRange] },
          y: { range: () => [...this.#data.yRange] },
        },
        series: [
          {},
          ...data.series.flatMap(({ shape }, index) =>
            seriesLayers[shape].map((layer) => layer(style, () => this.#tonesOf(index))),
          ),
        ],
        hooks: { setCursor: [({ cursor }) => onHover(cursor.idx ?? null)] },
      },
      toAlignedData(data),
      host,
    );
  }

  draw(data: PlotData): void {
    // Comes before `setData`, whose range callbacks would otherwise still read the old data.
    this.#data = data;
    this.#plot.setData(toAlignedData(data));
  }

  resize(width: number, height: number): void {
    this.#plot.setSize({ width, height });
  }

  dispose(): void {
    this.#plot.destroy();
  }

  /**
   * Gives an empty list for other shapes and for an index that has no series.
   */
  #tonesOf(index: number): readonly BarTone[] {
    const series = this.#data.series[index];
    return series?.shape === "bars" ? series.tones : [];
  }
}

/** Every layer of a series gets its values. */
function toAlignedData({ xs, series }: PlotData): uPlot.AlignedData {
  // uPlot takes the xs first, then a column for each of its series: a shape of two layers followed
  // by one of a single layer gives xs, a, a, b.
  return [
    xs,
    ...series.flatMap(({ shape, values }) => seriesLayers[shape].map(() => values)),
  ] as uPlot.AlignedData;
}
