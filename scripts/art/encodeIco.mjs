import { encodePng } from "./encodePng.mjs";

/** @import { Picture } from "./picture.mjs" */

const HEADER_BYTES = 6;
const ENTRY_BYTES = 16;

/**
 * A Windows icon that holds the same picture in several sizes, 256 at most.
 *
 * @param {Picture[]} pictures
 */
export function encodeIco(pictures) {
  const images = pictures.map((picture) => ({ picture, png: encodePng(picture) }));
  const header = Buffer.alloc(HEADER_BYTES + ENTRY_BYTES * images.length);
  header.writeUInt16LE(1, 2);
  header.writeUInt16LE(images.length, 4);
  let offset = header.length;
  images.forEach(({ picture, png }, index) => {
    const entry = header.subarray(HEADER_BYTES + ENTRY_BYTES * index);
    // One byte each: 256 is written as 0.
    entry[0] = picture.width;
    entry[1] = picture.height;
    entry.writeUInt16LE(1, 4);
    entry.writeUInt16LE(32, 6);
    entry.writeUInt32LE(png.length, 8);
    entry.writeUInt32LE(offset, 12);
    offset += png.length;
  });
  return Buffer.concat([header, ...images.map(({ png }) => png)]);
}
