/** Half-sizes and corner radius in px, around the origin. */
export interface RoundedBox {
  halfWidth: number;
  halfHeight: number;
  radius: number;
}

/** Distance in px from a point of the box's quadrant to its outline; negative inside. */
export function distanceToBox(box: RoundedBox, x: number, y: number): number {
  const beyondX = x - box.halfWidth + box.radius;
  const beyondY = y - box.halfHeight + box.radius;
  const outside = measureLength(Math.max(beyondX, 0), Math.max(beyondY, 0));
  return outside + Math.min(Math.max(beyondX, beyondY), 0) - box.radius;
}

/** Several times faster than `Math.hypot`. */
export function measureLength(x: number, y: number): number {
  return Math.sqrt(x * x + y * y);
}
