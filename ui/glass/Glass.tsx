import { type ComponentProps, type ReactNode, useMemo } from "react";
import { chooseGlassPath } from "./chooseGlassPath";
import { GlassLens, type GlassLensOptions } from "./lens/GlassLens";
import { LENS_VALUES, type LensValues, type Moving } from "./lens/lensSettings";
import { GlassMaterial } from "./material/GlassMaterial";
import { GlassMedia, type GlassMediaOptions } from "./media/GlassMedia";
import { derivedValue, isAnimatedValue } from "./motion/animatedValue";
import type { GlassOptics } from "./optics/glassOptics";

type LensLook = Omit<LensValues, "x" | "y" | "lensW" | "lensH" | "borderRadius"> & GlassLensOptions;

export interface GlassProps
  extends LensLook,
    GlassMediaOptions,
    Omit<ComponentProps<"div">, keyof GlassMediaOptions> {
  /** Size of the surface, or of the lens on it, in px. */
  width?: Moving;
  height?: Moving;
  /** Width and height where they aren't given: one for both, or a pair. */
  size?: Moving | readonly [Moving, Moving];
  /** Corner radius in px. */
  radius?: Moving;
  /** Centre of the lens, in fractions of the surface. */
  center?: { x?: Moving; y?: Moving };
  optics?: GlassOptics;
  /** Rendered under the lens and refracted instead of the content. */
  refract?: ReactNode;
  /** Background color behind that picture. */
  behind?: string;
  /** Overrides the other props. */
  unstable_lens?: LensLook;
}

/**
 * General-purpose glass: over video, as a surface that refracts its backdrop, or as a lens on its content.
 * Application panels use `GlassPanel`. Video and draw callbacks belong to its interface, though no page passes any.
 */
export function Glass({
  children,
  width: givenWidth,
  height: givenHeight,
  size,
  radius,
  center,
  optics,
  refract,
  behind,
  src,
  draw,
  lenses,
  videoRef,
  paused,
  poster,
  loop,
  muted,
  autoPlay,
  crossOrigin,
  maxDpr,
  unstable_lens,
  ...others
}: GlassProps) {
  const [sizeX, sizeY] = isPair(size) ? size : [size, size];
  const width = givenWidth ?? sizeX;
  const height = givenHeight ?? sizeY;
  const { x, y } = center ?? {};
  const lensW = useHalfSize(width);
  const lensH = useHalfSize(height);
  const given = { ...others, ...unstable_lens };

  const path = chooseGlassPath({
    children,
    width,
    height,
    radius,
    x,
    y,
    refract,
    src,
    draw,
    lenses,
    ...given,
  });
  if (path === "media") {
    const media = { src, draw, lenses, videoRef, paused, poster, loop, muted, autoPlay, crossOrigin, maxDpr };
    return (
      <GlassMedia
        {...media}
        lens={optics}
        single={{ w: width, h: height, radius, x, y }}
        className={others.className}
        style={others.style}
      >
        {children}
      </GlassMedia>
    );
  }
  if (path === "material") {
    return (
      <GlassMaterial {...given} optics={optics} radius={radius} width={width} height={height}>
        {children}
      </GlassMaterial>
    );
  }
  const [values, attributes] = splitLensValues(given);
  return (
    <GlassLens
      {...attributes}
      values={{ ...values, x, y, lensW, lensH, borderRadius: radius }}
      lens={optics}
      refractionTarget={refract}
      refractionBackground={behind}
    >
      {children}
    </GlassLens>
  );
}

function isPair(size: GlassProps["size"]): size is readonly [Moving, Moving] {
  return Array.isArray(size);
}

function useHalfSize(size: Moving | undefined): Moving | undefined {
  return useMemo(
    () => (isAnimatedValue(size) ? derivedValue([size], () => size.get() / 2) : size && size / 2),
    [size],
  );
}

function splitLensValues<Given extends LensLook>(given: Given): [LensValues, Omit<Given, keyof LensValues>] {
  const isLensValue = (name: string) => (LENS_VALUES as readonly string[]).includes(name);
  const entries = Object.entries(given);
  const values = entries.filter(([name]) => isLensValue(name));
  const others = entries.filter(([name]) => !isLensValue(name));
  return [Object.fromEntries(values), Object.fromEntries(others) as Omit<Given, keyof LensValues>];
}
