/**
 * @typedef {object} Picture
 * @property {number} width
 * @property {number} height
 * @property {Uint8Array} pixels Red, green, blue and opacity of each pixel.
 */

/** @typedef {Record<string, string>} Palette The color, as "#rrggbb", of each letter. */

/**
 * @param {number} width
 * @param {number} height
 * @returns {Picture}
 */
export function createPicture(width, height) {
  return { width, height, pixels: new Uint8Array(width * height * 4) };
}

/**
 * Paints lines of letters, each letter a square of `scale` pixels. Letters without a color paint nothing.
 *
 * @param {Picture} picture
 * @param {string} rows
 * @param {Palette} palette
 * @param {{ x?: number, y?: number, scale?: number }} place
 */
export function paintRows(picture, rows, palette, { x = 0, y = 0, scale = 1 }) {
  const lines = rows.trim().split("\n");
  lines.forEach((line, rowIndex) => {
    [...line].forEach((letter, columnIndex) => {
      const color = palette[letter];
      if (color) paintSquare(picture, color, x + columnIndex * scale, y + rowIndex * scale, scale);
    });
  });
}

/**
 * @param {Picture} picture
 * @param {string} color
 * @param {number} left
 * @param {number} top
 * @param {number} side
 */
function paintSquare({ width, pixels }, color, left, top, side) {
  const rgba = [...Buffer.from(color.slice(1), "hex"), 255];
  for (let y = top; y < top + side; y++) {
    for (let x = left; x < left + side; x++) pixels.set(rgba, (y * width + x) * 4);
  }
}
