/** The size of a canvas in pixels, and the unit by which a painter multiplies every size. */
export interface HudLayout {
  W: number;
  H: number;
  u: number;
}

export interface Rect {
  x: number;
  y: number;
  w: number;
  h: number;
}

export interface HitRect extends Rect {
  id: string;
  enabled: boolean;
}

export function rectContains(rect: Rect, x: number, y: number): boolean {
  return x >= rect.x && x <= rect.x + rect.w && y >= rect.y && y <= rect.y + rect.h;
}
