import uPlot from "uplot";
import type { BarTone, PlotPicture } from "./plotParts";
import { seriesLayers } from "./seriesLayers";

/** Room for what glows past the plot's edges; in the stylesheet the canvas reaches out as far. */
const GLOW_PX = 8;

/** Draws pictures whose series keep their shapes and change their values. */
export class PlotPainter {
  private readonly plot: uPlot;

  constructor(
    host: HTMLElement,
    private picture: PlotPicture,
    onHover: (index: number | null) => void,
  ) {
    const style = getComputedStyle(host);
    this.plot = new uPlot(
      {
        width: host.clientWidth,
        height: host.clientHeight,
        padding: [GLOW_PX, GLOW_PX, GLOW_PX, GLOW_PX],
        pxAlign: false,
        legend: { show: false },
        axes: [{ show: false }, { show: false }],
        cursor: { x: false, y: false, points: { show: false }, drag: { x: false, y: false } },
        scales: {
          x: { time: false, range: () => [...this.picture.xRange] },
          y: { range: () => [...this.picture.yRange] },
        },
        series: [
          {},
          ...picture.series.flatMap(({ shape }, index) =>
            seriesLayers[shape].map((layer) => layer(style, () => this.tonesOf(index))),
          ),
        ],
        hooks: { setCursor: [({ cursor }) => onHover(cursor.idx ?? null)] },
      },
      dataOf(picture),
      host,
    );
  }

  draw(picture: PlotPicture): void {
    this.picture = picture;
    this.plot.setData(dataOf(picture));
  }

  resize(width: number, height: number): void {
    this.plot.setSize({ width, height });
  }

  dispose(): void {
    this.plot.destroy();
  }

  private tonesOf(index: number): readonly BarTone[] {
    const series = this.picture.series[index];
    return series?.shape === "bars" ? series.tones : [];
  }
}

/** Every layer of a series gets its values. */
function dataOf({ xs, series }: PlotPicture): uPlot.AlignedData {
  return [
    xs,
    ...series.flatMap(({ shape, values }) => seriesLayers[shape].map(() => values)),
  ] as uPlot.AlignedData;
}
