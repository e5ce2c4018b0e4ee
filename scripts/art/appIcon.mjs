import { createPicture, paintRows } from "./picture.mjs";

const MARK_SIZE = 16;
const palette = { b: "#2f6fe4", l: "#7fd0ff", w: "#ffffff" };

/** The mark that the title bar shows too. */
const mark = `
bbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbb
bbbllllllllllbbb
bbbllllllllllbbb
bbbllllllllllbbb
bbbbbbwwwwbbbbbb
bbbbbbwwwwbbbbbb
bbbbbbwwwwbbbbbb
bbbbbbwwwwbbbbbb
bbbbbbwwwwbbbbbb
bbbbbbwwwwbbbbbb
bbbbbbwwwwbbbbbb
bbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbb
bbbbbbbbbbbbbbbb`;

/** @param {number} size A multiple of 16. */
export function drawAppIcon(size) {
  const icon = createPicture(size, size);
  paintRows(icon, mark, palette, { scale: size / MARK_SIZE });
  return icon;
}
