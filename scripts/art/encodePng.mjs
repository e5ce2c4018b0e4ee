/*
 * Encodes a picture's RGBA pixels as a PNG: the signature, then the header, the compressed rows
 * and an empty end chunk, each framed by `chunk`.
 */
import { crc32, deflateSync } from "node:zlib";

/** @import { Picture } from "./picture.mjs" */

const SIGNATURE = Buffer.from("\x89PNG\r\n\x1a\n", "latin1");
const RGBA_8_BIT = [8, 6, 0, 0, 0];

/** @param {Picture} picture */
export function encodePng({ width, height, pixels }) {
  const size = Buffer.alloc(8);
  size.writeUInt32BE(width, 0);
  size.writeUInt32BE(height, 4);
  const rowBytes = width * 4;
  // One extra byte per row for the filter: a row 2 pixels wide takes 9 bytes. `alloc` has already
  // zeroed it.
  const lines = Buffer.alloc((rowBytes + 1) * height);
  // Each line begins with its filter: 0, none.
  for (let y = 0; y < height; y++) {
    lines.set(pixels.subarray(y * rowBytes, (y + 1) * rowBytes), y * (rowBytes + 1) + 1);
  }
  return Buffer.concat([
    SIGNATURE,
    chunk("IHDR", Buffer.concat([size, Buffer.from(RGBA_8_BIT)])),
    chunk("IDAT", deflateSync(lines, { level: 9 })),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

/**
 * @param {string} name
 * @param {Buffer} content
 */
function chunk(name, content) {
  // The checksum covers name and content, while the length counts the content only.
  const body = Buffer.concat([Buffer.from(name, "latin1"), content]);
  const framed = Buffer.alloc(body.length + 8);
  framed.writeUInt32BE(content.length, 0);
  framed.set(body, 4);
  framed.writeUInt32BE(crc32(body), body.length + 4);
  return framed;
}
