import { CanvasTexture, NearestFilter, RepeatWrapping, SRGBColorSpace, type Texture } from "three";

export type Painter = (context: CanvasRenderingContext2D, width: number, height: number) => void;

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
  paint: Painter,
  anisotropy?: number,
): CanvasTexture {
  const context = createCanvas(width, height);
  paint(context, width, height);
  return textureOf(context, anisotropy);
}

/** For what is seen at a low angle. With `tiles`, the picture repeats so many times along u and v. */
export function makePaintedTexture(
  width: number,
  height: number,
  paint: Painter,
  tiles?: readonly [u: number, v: number],
): CanvasTexture {
  const texture = paintedTexture(width, height, paint, 8);
  if (tiles) {
    texture.wrapS = texture.wrapT = RepeatWrapping;
    texture.repeat.set(...tiles);
  }
  return texture;
}

/** Anisotropic filtering smooths the texels again on some graphics cards: pass 1 for what is seen from close up. */
export function pixelated<Picture extends Texture>(
  texture: Picture,
  anisotropy = texture.anisotropy,
): Picture {
  return Object.assign(texture, {
    magFilter: NearestFilter,
    minFilter: NearestFilter,
    generateMipmaps: false,
    anisotropy,
  });
}
