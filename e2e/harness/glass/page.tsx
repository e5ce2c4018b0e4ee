import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { Glass, type GlassProps } from "#ui/glass/Glass";
import rampVideo from "./ramp.mp4?inline";

type Settings = Pick<GlassProps, "lenses" | "optics" | "size" | "center" | "autoPlay">;

declare global {
  interface Window {
    /** Shows a picture of 256 px in which red is a pixel's x and green its y, with a blue square as content. */
    showGlass: (source: "video" | "canvas", settings: Settings) => void;
    /** The blue of the painted picture from its next frame on. */
    paintedBlue: number;
  }
}

const SIZE_PX = 256;

document.body.style.margin = "0";
window.paintedBlue = 0;
const root = createRoot(document.body.appendChild(document.createElement("div")));

window.showGlass = (source, settings) =>
  root.render(
    <StrictMode>
      <Glass
        {...(source === "video" ? { src: rampVideo } : { draw: drawRamp })}
        {...settings}
        style={{ width: SIZE_PX, height: SIZE_PX }}
      >
        <div style={{ width: 10, height: 10, background: "#00f" }} />
      </Glass>
    </StrictMode>,
  );

function drawRamp(context: CanvasRenderingContext2D) {
  const image = context.createImageData(SIZE_PX, SIZE_PX);
  for (let pixel = 0; pixel < SIZE_PX ** 2; pixel++) {
    image.data.set([pixel % SIZE_PX, pixel / SIZE_PX, window.paintedBlue, 255], pixel * 4);
  }
  context.putImageData(image, 0, 0);
}
