import { use, useEffect, useRef } from "react";
import { TrailerTargetContext } from "../trailerTarget";
import { cinemaSize, onPixelRatioChange, pageSize } from "./outputSize";
import type { LiveView } from "./useLiveView";

/** Sends the picture to the trailer while one plays, else to the full-screen canvas while there is one, else to the page. */
export function useViewOutput(
  { controller, setTouring, setWalking }: LiveView,
  pageCanvas: HTMLCanvasElement | null,
  cinemaCanvas: HTMLCanvasElement | null,
): void {
  const trailer = use(TrailerTargetContext);
  const { canvas: trailerCanvas, w = 0, h = 0 } = trailer ?? {};

  useEffect(() => {
    if (!controller || !pageCanvas) return;
    if (trailerCanvas) {
      controller.setWalk?.(false);
      setWalking(false);
      setTouring(false);
      controller.setOutput(trailerCanvas, w, h, "cinema");
      return;
    }
    const resize = () => {
      if (cinemaCanvas) controller.setOutput(cinemaCanvas, ...cinemaSize(), "cinema");
      else controller.setOutput(pageCanvas, ...pageSize(pageCanvas), "page");
    };
    if (cinemaCanvas) copyPicture(pageCanvas, cinemaCanvas);
    resize();
    const observer = new ResizeObserver(resize);
    observer.observe(cinemaCanvas ?? pageCanvas);
    const unsubscribe = onPixelRatioChange(resize);
    return () => {
      observer.disconnect();
      unsubscribe();
    };
  }, [controller, pageCanvas, cinemaCanvas, trailerCanvas, w, h, setTouring, setWalking]);

  const shownKey = useRef<number | undefined>(undefined);
  useEffect(() => {
    if (!controller || shownKey.current === trailer?.shotKey) return;
    shownKey.current = trailer?.shotKey;
    controller.cine?.(trailer?.shot ?? null);
  }, [controller, trailer]);
}

/** Stands in for the first frame in full screen, which takes seconds without a graphics card. */
function copyPicture(from: HTMLCanvasElement, to: HTMLCanvasElement): void {
  Object.assign(to, { width: from.width, height: from.height });
  to.getContext("2d", { alpha: false })?.drawImage(from, 0, 0);
}
