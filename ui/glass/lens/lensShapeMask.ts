/** An image of a lens in whole pixels: opaque inside its rounded rectangle, transparent outside. */
export function lensShapeMask(lensWidth: number, lensHeight: number, lensRadius: number): string {
  const width = Math.max(1, Math.round(lensWidth));
  const height = Math.max(1, Math.round(lensHeight));
  const largestRadius = Math.floor(Math.min(width, height) / 2);
  const radius = Math.min(Math.max(0, Math.round(lensRadius)), largestRadius);
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="${width}" height="${height}" rx="${radius}"/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
