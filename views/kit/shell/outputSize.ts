type Size = [width: number, height: number];

const MAX_PIXEL_RATIO = 2;
const MIN_SIDE_PX = 64;

export function outputPixelRatio(): number {
  return Math.min(MAX_PIXEL_RATIO, window.devicePixelRatio || 1);
}

/** A window that is moved to another screen keeps its layout size, but may need more pixels. */
export function onPixelRatioChange(listener: () => void): () => void {
  let query: MediaQueryList;
  const watchCurrentRatio = () => {
    query = window.matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`);
    query.addEventListener("change", handleChange, { once: true });
  };
  const handleChange = () => {
    watchCurrentRatio();
    listener();
  };
  watchCurrentRatio();
  return () => query.removeEventListener("change", handleChange);
}

/** In device pixels. The page's canvas fills its frame. */
export function pageSize(canvas: HTMLCanvasElement): Size {
  return toDevicePixels(canvas.clientWidth || 800, canvas.clientHeight || 500);
}

export function cinemaSize(): Size {
  return toDevicePixels(window.innerWidth, window.innerHeight);
}

function toDevicePixels(width: number, height: number): Size {
  const ratio = outputPixelRatio();
  return [Math.max(MIN_SIDE_PX, width * ratio), Math.max(MIN_SIDE_PX, height * ratio)];
}
