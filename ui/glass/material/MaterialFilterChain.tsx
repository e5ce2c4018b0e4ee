/*
 * Renders filter steps that pass their results on by name: the map bends the source graphic into
 * `bent`, which the optional rim light turns into `lit`.
 */
import { DisplacedSource } from "../filter/DisplacedSource";
import { DISPERSION_SPREAD } from "../filter/displacement";
import { LitSource } from "../filter/LitSource";
import { MapSource } from "../filter/MapSource";

interface MaterialFilterChainProps {
  /** In px, like `width` and `height`. */
  displacement: number;
  dispersion: number;
  specular: number;
  hasRimLight: boolean;
  /**
   * When set, bending reads `scaled-map`, while the rim light still reads `map`.
   */
  axisMatrix?: string;
  width: number;
  height: number;
  mapUrl: string;
}

/** Bends, splits and lights the picture behind a surface. */
export function MaterialFilterChain({
  displacement,
  dispersion,
  specular,
  hasRimLight,
  axisMatrix,
  width,
  height,
  mapUrl,
}: MaterialFilterChainProps) {
  const spread = DISPERSION_SPREAD * dispersion;
  // The smallest share is 1, so dispersion only adds displacement: a spread of 0.1 at 20 px gives
  // 22, 21 and 20.
  const scales = dispersion > 0 ? [1 + spread, 1 + spread / 2, 1] : [1];
  return (
    <>
      <MapSource href={mapUrl} width={width} height={height} axisMatrix={axisMatrix} />
      <DisplacedSource
        source="SourceGraphic"
        map={axisMatrix ? "scaled-map" : "map"}
        scales={scales.map((scale) => scale * displacement)}
        result="bent"
      />
      {hasRimLight && <LitSource source="bent" map="map" specular={specular} result="lit" />}
    </>
  );
}
