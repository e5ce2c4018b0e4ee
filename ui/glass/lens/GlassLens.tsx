import type { ComponentProps, CSSProperties, ReactNode } from "react";
import { joinClasses } from "../joinClasses";
import type { GlassOptics } from "../optics/glassOptics";
import { mergeOptics } from "../optics/mergeOptics";
import { useMergedRef } from "../useMergedRef";
import { LensFilterChain } from "./LensFilterChain";
import { LensPicture } from "./LensPicture";
import type { LensValues } from "./lensSettings";
import type { LensSurface } from "./placeLens";
import { useLens } from "./useLens";
import "../glass.css";
import "./GlassLens.css";

export interface GlassLensOptions {
  /** Rendered above the content, clipped to the lens, and refracted instead of it. */
  overlay?: ReactNode;
  tintColor?: string;
  /** Supersampling factor of the filter. */
  filterResolution?: number;
  /** Clips the `brightness` overlay to the exact shape of the lens. */
  brightnessInFilter?: boolean;
  /** Filter coordinates in px instead of fractions of the surface. */
  pixelUnits?: boolean;
  /** Repaints every frame, for values that emit no change events. */
  live?: boolean;
  /** Called with each new displacement map, and without one on unmount. */
  onLensMapChange?: (url?: string) => void;
}

export interface GlassLensProps extends GlassLensOptions, ComponentProps<"div"> {
  values: LensValues;
  lens?: GlassOptics;
  /** The surface's size in px; when given, it isn't measured. */
  size?: { width: number; height: number };
  /** Rendered under the lens and refracted instead of the content. */
  refractionTarget?: ReactNode;
  /** Color behind it; "transparent" takes the first opaque one behind the surface. */
  refractionBackground?: string;
}

interface LensShadowProps {
  /** Lists of box shadows. */
  outer?: string;
  inner?: string;
  /** Shows while the lens lies still, not while it is lifted. */
  isAtRest?: boolean;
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
  // Supersampled content is out of the flow.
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

/** The blur's standard deviation on both axes, in filter units. */
function describeBlur(frost: number, surface: LensSurface): [number, number] | undefined {
  if (frost <= 0) return undefined;
  if (surface.usesPixels) return [frost * surface.density, frost * surface.density];
  return [frost / surface.width, frost / surface.height];
}

/** Lightens or darkens what is inside the lens. */
function LensVeil({ brightness }: { brightness: number }) {
  if (brightness === 0) return null;
  const background = brightness > 0 ? "#fff" : "#000";
  return (
    <span className="glass-lens-clip" style={{ background, opacity: Math.min(1, Math.abs(brightness)) }} />
  );
}

/** A layer that follows the lens and casts its shadows. */
function LensShadow({ outer, inner, isAtRest }: LensShadowProps) {
  if (!outer && !inner) return null;
  // A comma within brackets belongs to a color.
  const insets = inner?.split(/,(?![^(]*\))/).map((shadow) => `inset ${shadow.trim()}`) ?? [];
  const boxShadow = [outer, ...insets].filter(Boolean).join(", ");
  return (
    <span
      className={joinClasses("glass-lens-layer glass-lens-shadow", isAtRest && "is-at-rest")}
      style={{ boxShadow }}
    />
  );
}
