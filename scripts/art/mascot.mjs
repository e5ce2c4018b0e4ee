import { createPicture, paintRows } from "./picture.mjs";

const FRAME_SIZE = 48;
/** The side of one letter's square. */
const SCALE = 2;

/** @type {import("./picture.mjs").Palette} */
const palette = {
  o: "#3a2530", // outline
  f: "#eab676", // fur
  s: "#c88d52", // fur in the shade
  c: "#fdeccb", // cream
  p: "#f3a0a4", // nose and ears
  e: "#1d1420", // eyes
  w: "#ffffff", // the light in them
  b: "#3f8cf0", // scarf
  l: "#7fd0ff", // scarf in the light
  d: "#2a62b8", // scarf in the shade
};

const head = `
..oo..........oo..
.offo........offo.
.ofpfo.oooo.ofpfo.
offppfoffffofppffo
offpffffffffffpffo
offffffffffffffffo
offffffffffffffffo
offffewffffffewffo
offffeeffffffeeffo
offffeeffccffeeffo
offfffffcppcfffffo
occffffccccccffcco
.occcffcoccocfcco.
..oocccccooccccoo.`;

const scarf = `
..obbbbbbbbbbbo..
.olbbbbbbbbbbblo.
..oodbbbbbbbdoo..`;

const trunk = `
offcccccdlfo
offccccccllo
offccccccffo
.osffffffso.`;

const nearLeg = `
offfo.
offfo.
offfo.
offcco
oooooo`;

const farLeg = `
ossso.
ossso.
ossso.
osssso
oooooo`;

const highTail = `
..ooo....
.occco...
occccfo..
occcffo..
ocffffoo.
offffffff
.osffffff
..ossssff
...oooooo`;

const levelTail = `
.........
.oooo....
occccoo..
occccffo.
occffffff
offffffff
.osffffff
..ossssff
...oooooo`;

const lowTail = `
.........
.........
.ooooo...
occccfoo.
occccffff
occffffff
osfffffff
.osssssff
..ooooooo`;

/**
 * Where each part is in the eight frames of the walk: how far the body sinks, and for the legs, column and lift.
 *
 * @type {{ sunk: number, tail: string, near: [number, number], far: [number, number] }[]}
 */
const walk = [
  { sunk: 1, tail: highTail, near: [13, 0], far: [8, 0] },
  { sunk: 1, tail: highTail, near: [12, 0], far: [9, 1] },
  { sunk: 0, tail: levelTail, near: [10, 0], far: [12, 1] },
  { sunk: 0, tail: lowTail, near: [8, 0], far: [13, 1] },
  { sunk: 1, tail: lowTail, near: [7, 0], far: [14, 0] },
  { sunk: 1, tail: lowTail, near: [8, 1], far: [13, 0] },
  { sunk: 0, tail: levelTail, near: [10, 1], far: [13, 0] },
  { sunk: 0, tail: highTail, near: [12, 1], far: [9, 0] },
];

/** The walk to the right, its frames side by side. */
export function drawMascotWalk() {
  const sheet = createPicture(FRAME_SIZE * walk.length, FRAME_SIZE);
  walk.forEach(({ sunk, tail, near, far }, frame) => {
    /** @type {(rows: string, column: number, row: number) => void} */
    const paint = (rows, column, row) =>
      paintRows(sheet, rows, palette, {
        x: frame * FRAME_SIZE + column * SCALE,
        y: row * SCALE,
        scale: SCALE,
      });
    paint(tail, 0, 12 + sunk);
    paint(farLeg, far[0], 19 - far[1]);
    paint(nearLeg, near[0], 19 - near[1]);
    paint(trunk, 8, 16 + sunk);
    paint(scarf, 6, 14 + sunk);
    paint(head, 5, sunk);
  });
  return sheet;
}
