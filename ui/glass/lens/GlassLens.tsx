import type { ComponentProps, CSSProperties, ReactNode } from "react";
import "../glass.css";
import "./GlassLens.css";
import { joinClasses } from "../joinClasses";
import type { GlassOptics } from "../optics/glassOptics";
import { mergeOptics } from "../optics/mergeOptics";
import { useMergedRef } from "../useMergedRef";
import { LensFilterChain } from "./LensFilterChain";
import { LensPicture } from "./LensPicture";
import { LensShadow } from "./LensShadow";
import { LensVeil } from "./LensVeil";
import type { LensValues } from "./lensSettings";
import type { LensSurface } from "./placeLens";
import { useLens } from "./useLens";

export interface GlassLensOptions {
  /** Shown over the content, inside the lens, and bent instead of it. */
  overlay?: ReactNode;
  tintColor?: string;
  /** Filter pixels for each px of what is bent. */
  filterResolution?: number;
  /** Keeps the veil of `brightness` to the very shape of the lens. */
  brightnessInFilter?: boolean;
  /** Filter coordinates in px instead of fractions of the surface. */
  pixelUnits?: boolean;
  /** Paints the lens every frame, for values that tell nobody when they change. */
  live?: boolean;
  /** Hears of every new displacement map, and of none when the lens goes. */
  onLensMapChange?: (url?: string) => void;
}

export interface GlassLensProps extends GlassLensOptions, ComponentProps<"div"> {
  values: LensValues;
  lens?: GlassOptics;
  /** Of the surface, in px, where it is known: then it isn't measured. */
  size?: { width: number; height: number };
  /** Shown under the lens and bent instead of the content. */
  refractionTarget?: ReactNode;
  /** Colour behind it; "transparent" takes the first opaque one behind the surface. */
  refractionBackground?: string;
}

/** Content with a lens on it that bends, splits and lights what lies under it. */
export function GlassLens({
  children,
  values,
  lens,
  size,
  refractionTarget,
  refractionBackground = "transparent",
  overlay,
  tintColor,
  filterResolution = 1,
  brightnessInFilter = false,
  pixelUnits = false,
  live = false,
  onLensMapChange,
  ref,
  className,
  style,
  ...attributes
}: GlassLensProps) {
  const optics = mergeOptics(lens);
  const hasTarget = Boolean(refractionTarget);
  const takesBackground = refractionBackground === "transparent";
  const { root, filter, surface, density, background, isSafari } = useLens({
    values,
    optics,
    size,
    density: overlay ? 1 : filterResolution,
    hasTarget,
    needsBackground: hasTarget && takesBackground,
    usesPixels: pixelUnits,
    isLive: live,
    onLensMapChange,
  });
  const { width, height, pictureMargin } = surface;
  const units = pixelUnits ? "userSpaceOnUse" : "objectBoundingBox";
  const isContentBent = !hasTarget && !overlay;
  // An enlarged picture of the content takes no room of its own.
  const room =
    isContentBent && density !== 1 && width > 0 ? { minWidth: width, minHeight: height } : undefined;
  const veil = !brightnessInFilter && <LensVeil brightness={optics.brightness} />;

  return (
    <div
      {...attributes}
      ref={useMergedRef(root, ref)}
      data-glass-surface=""
      className={joinClasses("glass-lens", className)}
      style={{ ...room, ...style }}
    >
      {isContentBent ? (
        <LensPicture
          isContent
          width={width}
          height={height}
          density={density}
          clips={values.lensW !== undefined}
        >
          {children}
        </LensPicture>
      ) : (
        <div className="glass-lens-content">{children}</div>
      )}
      {hasTarget && (
        <div className="glass-lens-clip">
          <LensPicture
            width={width}
            height={height}
            density={density}
            margin={pictureMargin}
            background={takesBackground ? background : refractionBackground}
          >
            {refractionTarget}
          </LensPicture>
        </div>
      )}
      {overlay && (
        <div className="glass-lens-clip">
          <LensPicture width={width} height={height}>
            {overlay}
          </LensPicture>
          {veil}
        </div>
      )}
      <svg className="glass-filter" aria-hidden="true">
        <filter ref={filter} filterUnits={units} primitiveUnits={units} colorInterpolationFilters="sRGB">
          {width > 0 && height > 0 && (
            <LensFilterChain
              optics={optics}
              blur={describeBlur(optics.frost, surface)}
              brightnessInFilter={brightnessInFilter}
              isSafari={isSafari}
            />
          )}
        </filter>
      </svg>
      {!overlay && veil}
      {tintColor && (
        <span
          className="glass-lens-layer glass-lens-tint"
          style={{ "--lens-tint": tintColor } as CSSProperties}
        />
      )}
      {optics.frost > 0 && !children && !hasTarget && !overlay && (
        <span className="glass-lens-layer" style={{ backdropFilter: `blur(${optics.frost}px)` }} />
      )}
      <LensShadow outer={optics.edgeShadow} inner={optics.edgeInsetShadow} />
      <LensShadow outer={optics.restEdgeShadow} inner={optics.restEdgeInsetShadow} isAtRest />
    </div>
  );
}

/** The deviation of the frost on both axes, in the filter's units. */
function describeBlur(frost: number, surface: LensSurface): [number, number] | undefined {
  if (frost <= 0) return undefined;
  if (surface.usesPixels) return [frost * surface.density, frost * surface.density];
  return [frost / surface.width, frost / surface.height];
}
