import { type CanvasTexture, RepeatWrapping } from "three";
import { paintedTexture } from "../../kit/stage/paintedTexture";

/** The room's surfaces are seen at a flat angle. */
const ANISOTROPY = 8;

/** With `repeat`, the picture is tiled so many times along u and v. */
export function roomPaintedTexture(
  width: number,
  height: number,
  paint: (context: CanvasRenderingContext2D) => void,
  repeat?: readonly [u: number, v: number],
): CanvasTexture {
  const texture = paintedTexture(width, height, paint, ANISOTROPY);
  if (repeat) {
    texture.wrapS = RepeatWrapping;
    texture.wrapT = RepeatWrapping;
    texture.repeat.set(...repeat);
  }
  return texture;
}
