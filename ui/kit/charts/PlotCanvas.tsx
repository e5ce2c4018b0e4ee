import { memo, useEffect, useRef, useState } from "react";
import "uplot/dist/uPlot.min.css";
import { loadPlotPainter } from "./loadPlotPainter";
import type { PlotPainter } from "./PlotPainter";
import type { PlotPicture } from "./plotParts";

export interface PlotCanvasProps {
  picture: PlotPicture;
  /** Gets the position next to the pointer, null when it has left. Has to stay the same function. */
  onHover: (index: number | null) => void;
}

export const PlotCanvas = memo(function PlotCanvas({ picture, onHover }: PlotCanvasProps) {
  const host = useRef<HTMLDivElement>(null);
  const painter = useRef<PlotPainter>(null);
  const newestPicture = useRef(picture);
  const [isMissing, setIsMissing] = useState(false);

  useEffect(() => {
    newestPicture.current = picture;
    painter.current?.draw(picture);
  }, [picture]);

  useEffect(() => {
    const element = host.current;
    if (!element) return;
    let isGone = false;
    const resize = async () => {
      if (element.clientWidth === 0 || element.clientHeight === 0) return;
      const module = await loadPlotPainter().catch(() => null);
      if (isGone) return;
      setIsMissing(!module);
      if (!module) return;
      painter.current ??= new module.PlotPainter(element, newestPicture.current, onHover);
      painter.current.resize(element.clientWidth, element.clientHeight);
    };
    const observer = new ResizeObserver(() => void resize());
    observer.observe(element);
    return () => {
      isGone = true;
      observer.disconnect();
      painter.current?.dispose();
      painter.current = null;
    };
  }, [onHover]);

  return (
    <div ref={host} className="tavrek-canvas">
      {isMissing && <p className="tavrek-hint">This chart could not be loaded.</p>}
    </div>
  );
});
