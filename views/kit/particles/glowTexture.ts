import { DataTexture, LinearFilter, LinearMipmapLinearFilter, SRGBColorSpace } from "three";
import { lerp } from "../math";

const SIDE_PX = 64;

/** A white halo, to be tinted by its material. */
export function makeGlowTexture(): DataTexture {
  return radialTexture({ brightness: 1, centreAlpha: 1, knee: 0.25, kneeAlpha: 0.55 });
}

interface RadialFade {
  /** 0 is black, 1 white. */
  brightness: number;
  centreAlpha: number;
  /** The share of the radius at which the opacity is `kneeAlpha`. From there it falls to 0 at the rim. */
  knee: number;
  kneeAlpha: number;
}

export function radialTexture({ brightness, centreAlpha, knee, kneeAlpha }: RadialFade): DataTexture {
  const pixels = new Uint8ClampedArray(SIDE_PX * SIDE_PX * 4).fill(brightness * 255);
  const fromCentre = (pixel: number) => ((pixel + 0.5) / SIDE_PX) * 2 - 1;
  for (let pixel = 0; pixel < SIDE_PX * SIDE_PX; pixel++) {
    const radius = Math.hypot(fromCentre(pixel % SIDE_PX), fromCentre(Math.floor(pixel / SIDE_PX)));
    const alpha =
      radius < knee
        ? lerp(centreAlpha, kneeAlpha, radius / knee)
        : lerp(kneeAlpha, 0, (radius - knee) / (1 - knee));
    pixels[pixel * 4 + 3] = alpha * 255;
  }
  return Object.assign(new DataTexture(new Uint8Array(pixels.buffer), SIDE_PX, SIDE_PX), {
    colorSpace: SRGBColorSpace,
    magFilter: LinearFilter,
    minFilter: LinearMipmapLinearFilter,
    generateMipmaps: true,
    needsUpdate: true,
  });
}
