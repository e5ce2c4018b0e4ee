/*
 * Turns a placed lens and its settings into style variables. The geometry comes from the
 * placement, in px of the surface, while tint and shadow are read from the settings during the
 * call, each with a fallback when unset.
 */
import { readValue } from "../motion/animatedValue";
import type { LensSettings } from "./lensSettings";
import type { LensPlacement } from "./placeLens";

/** Where the layers that follow a lens belong, and how they look, as style variables. */
export function describeLensStyle(
  { box, radius }: LensPlacement,
  { values, surface }: LensSettings,
): Record<`--lens-${string}`, string> {
  // `inset()` counts from the right and bottom edges: on a surface 200 wide, a box at 150 and 40
  // wide leaves 10.
  const right = surface.width - box.x - box.width;
  const bottom = surface.height - box.y - box.height;
  const tintBlur = readValue(values.tintBlur) ?? 0;
  return {
    "--lens-x": `${box.x}px`,
    "--lens-y": `${box.y}px`,
    "--lens-width": `${box.width}px`,
    "--lens-height": `${box.height}px`,
    "--lens-radius": `${radius}px`,
    "--lens-clip": `inset(${box.y}px ${right}px ${bottom}px ${box.x}px round ${radius}px)`,
    "--lens-tint-share": `${(readValue(values.tintOpacity) ?? 1) * 100}%`,
    "--lens-tint-blur": tintBlur > 0 ? `blur(${tintBlur}px)` : "none",
    "--lens-shadow": String(readValue(values.shadowOpacity) ?? 1),
    "--lens-rest-shadow": String(readValue(values.restShadowOpacity) ?? 0),
  };
}
