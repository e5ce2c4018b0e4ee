import { Color } from "three";

const colors = new Map<string, Color>();

/** For per-frame code and a fixed palette: parsing a CSS color allocates. Copy the result before changing it. */
export function cachedColor(css: string): Color {
  let color = colors.get(css);
  if (!color) {
    color = new Color(css);
    colors.set(css, color);
  }
  return color;
}
