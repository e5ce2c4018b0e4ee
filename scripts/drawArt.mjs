// Draws the pictures that are kept in the repository: run `node scripts/drawArt.mjs` after a change in scripts/art/.
import { writeFileSync } from "node:fs";
import { drawAppIcon } from "./art/appIcon.mjs";
import { encodeIco } from "./art/encodeIco.mjs";
import { encodePng } from "./art/encodePng.mjs";
import { drawMascotWalk } from "./art/mascot.mjs";

const ICO_SIZES = [16, 32, 48, 256];

const files = {
  "resources/tavrek.png": encodePng(drawAppIcon(256)),
  "resources/tavrek.ico": encodeIco(ICO_SIZES.map(drawAppIcon)),
  "ui/shell/play/spritepelko.png": encodePng(drawMascotWalk()),
};

for (const [path, content] of Object.entries(files)) {
  writeFileSync(new URL(`../${path}`, import.meta.url), content);
}
