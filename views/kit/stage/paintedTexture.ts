import { CanvasTexture, SRGBColorSpace } from "three";

export function contextOf(canvas: HTMLCanvasElement, settings?: CanvasRenderingContext2DSettings) {
  const context = canvas.getContext("2d", settings);
  if (!context) throw new Error("2D canvas unavailable");
  return context;
}

export function createCanvas(width: number, height: number): CanvasRenderingContext2D {
  return contextOf(Object.assign(document.createElement("canvas"), { width, height }));
}

/** After painting on the canvas again, set the texture's `needsUpdate`. */
export function textureOf({ canvas }: CanvasRenderingContext2D, anisotropy = 4): CanvasTexture {
  return Object.assign(new CanvasTexture(canvas), { colorSpace: SRGBColorSpace, anisotropy });
}

/** A picture that is painted once. */
export function paintedTexture(
  width: number,
  height: number,
  paint: (context: CanvasRenderingContext2D) => void,
  anisotropy?: number,
): CanvasTexture {
  const context = createCanvas(width, height);
  paint(context);
  return textureOf(context, anisotropy);
}
