/**
 * Draws the mark from three rectangles on a 16-unit grid, hidden from assistive technology.
 */
export function BrandMark() {
  return (
    <svg className="tavrek-mark" viewBox="0 0 16 16" shapeRendering="crispEdges" aria-hidden="true">
      <path fill="#2f6fe4" d="M0 0h16v16H0z" />
      <path fill="#7fd0ff" d="M3 3h10v3H3z" />
      <path fill="#fff" d="M6 6h4v7H6z" />
    </svg>
  );
}
