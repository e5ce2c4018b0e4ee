/*
 * Keeps a `PlotPainter` for the mounted element and feeds it pictures. The painter is made at the
 * first observed size that isn't zero; after that, new pictures go to `draw` and new sizes to
 * `resize`.
 */
import { memo, useEffect, useRef } from "react";
import "uplot/dist/uPlot.min.css";
import { PlotPainter } from "./PlotPainter";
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

  useEffect(() => {
    // The observer may make its painter long after this render, and then starts from what the ref
    // holds.
    newestPicture.current = picture;
    painter.current?.draw(picture);
  }, [picture]);

  useEffect(() => {
    const element = host.current;
    if (!element) return;
    const observer = new ResizeObserver(() => {
      if (element.clientWidth === 0 || element.clientHeight === 0) return;
      painter.current ??= new PlotPainter(element, newestPicture.current, onHover);
      painter.current.resize(element.clientWidth, element.clientHeight);
    });
    observer.observe(element);
    // A changed `onHover` leads here too and costs a new painter, since a painter keeps the
    // callback it was made with.
    return () => {
      observer.disconnect();
      painter.current?.dispose();
      painter.current = null;
    };
  }, [onHover]);

  return <div ref={host} className="tavrek-canvas" />;
});
