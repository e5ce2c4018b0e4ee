/*
 * Renders the primitives of a lens filter as a chain in which each step reads the named results of
 * earlier ones. The source is blurred if there is frost, displaced by the map, lit at the rim and
 * veiled, where the optics ask for it. The outcome is then laid over the source with the lens cut
 * out of it. Steps that aren't needed are left out, so the names picked at the top must match the
 * steps that are rendered.
 */
import { DisplacedSource } from "../filter/DisplacedSource";
import { describeAxisMatrix } from "../filter/displacement";
import { hasRimLight } from "../filter/hasRimLight";
import { LitSource } from "../filter/LitSource";
import { MapSource } from "../filter/MapSource";
import type { ResolvedOptics } from "../optics/glassOptics";
import { spreadColors } from "./spreadColors";

interface LensFilterChainProps {
  optics: ResolvedOptics;
  /** Deviation of the frost's blur in the filter's coordinates, for both axes. */
  blur?: readonly [number, number];
  /**
   * When false, no veil is drawn here, and `GlassLens` lays its own element over the lens instead.
   */
  brightnessInFilter: boolean;
  /** Reads the highlight from the unscaled map. */
  isSafari: boolean;
}

/**
 * Shows the displaced image inside the lens and the original around it. `LensPainter` sets the image URLs, the
 * position of each `data-lens-box` and the displacement scales.
 */
export function LensFilterChain({ optics, blur, brightnessInFilter, isSafari }: LensFilterChainProps) {
  // An axis without its own scale takes the common strength, so by default both are equal and no
  // axis matrix is needed.
  const { brightness, specular, sheenDark, strength, scaleX = strength, scaleY = strength } = optics;
  // Scales of 0.1 and 0.05 give factors of 1 and 0.5: the map carries only the ratio between the
  // axes.
  const axisMatrix = describeAxisMatrix(scaleX, scaleY);
  const hasVeil = brightnessInFilter && brightness !== 0;
  // Blur and veil need the exact rounded outline, which comes as an image. Without them a flood
  // over the lens's box is enough to cut the lens out of the surroundings.
  const hasShape = blur !== undefined || hasVeil;
  // The name of the last result before the veil. It has to follow the same test that decides
  // whether `LitSource` is rendered.
  const bent = hasRimLight(optics) ? "lit" : "bent";
  const lens = hasVeil ? "veiled" : bent;
  return (
    <>
      <MapSource axisMatrix={axisMatrix} />
      {blur && <feGaussianBlur in="SourceGraphic" stdDeviation={blur.join(" ")} result="blurred" />}
      {hasShape && (
        <feImage preserveAspectRatio="none" result="shape" data-lens-box="" data-lens-image="shape" />
      )}
      <DisplacedSource
        source={blur ? "blurred" : "SourceGraphic"}
        map={axisMatrix ? "scaled-map" : "map"}
        scales={spreadColors(optics.dispersion)}
        result="bent"
      />
      {hasRimLight(optics) && (
        <LitSource
          source="bent"
          map={isSafari ? "image" : "map"}
          specular={specular}
          isDark={sheenDark}
          result="lit"
        />
      )}
      {hasVeil && (
        <>
          <feFlood
            floodColor={brightness > 0 ? "#fff" : "#000"}
            floodOpacity={Math.abs(brightness)}
            result="veil"
            data-lens-box=""
          />
          <feComposite in="veil" in2="shape" operator="in" result="shaped-veil" />
          <feComposite in="shaped-veil" in2={bent} operator="over" result="veiled" />
        </>
      )}
      {hasShape ? (
        <feComposite in={lens} in2="shape" operator="in" result="lens" />
      ) : (
        <feFlood floodColor="#000" result="shape" data-lens-box="" />
      )}
      <feComposite in="SourceGraphic" in2="shape" operator="out" result="surroundings" />
      <feComposite in={hasShape ? "lens" : lens} in2="surroundings" operator="over" />
    </>
  );
}
