// Draws the pictures that are kept in the repository: run `node scripts/drawArt.mjs` after a change in scripts/art/.
import { writeFileSync } from "node:fs";
import { drawAppIcon } from "./art/appIcon.mjs";
import { encodeIco } from "./art/encodeIco.mjs";
import { encodePng } from "./art/encodePng.mjs";
import { drawMascotWalk } from "./art/mascot.mjs";
import { rasterizeSvg } from "./art/rasterizeSvg.mjs";

const ICO_SIZES = [16, 32, 48, 256];
/** Far too slow to paint from their SVGs at every start. */
const BACKDROP_LAYERS = ["curtain", "veil", "grain", "grid"];

/** @type {Record<string, Buffer>} */
const files = {
  "resources/tavrek.png": encodePng(drawAppIcon(256)),
  "resources/tavrek.ico": encodeIco(ICO_SIZES.map(drawAppIcon)),
  "ui/shell/play/spritepelko.png": encodePng(drawMascotWalk()),
};
for (const layer of BACKDROP_LAYERS) {
  const drawing = new URL(`art/backdrop/${layer}.svg`, import.meta.url);
  files[`ui/shell/backdrop/${layer}.webp`] = await rasterizeSvg(drawing);
}

for (const [path, content] of Object.entries(files)) {
  writeFileSync(new URL(`../${path}`, import.meta.url), content);
}
