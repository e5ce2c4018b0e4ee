/*
 * Holds the hotbar's icons as rows of letters and paints them square by square. A letter is looked
 * up in the icon's own palette, so the same letter may mean different colors in different icons,
 * and upper and lower case are separate entries. The caller may pass colors that replace some of
 * the palette for one call; the stored icons stay as they are. Any cell size works, whole or not,
 * because each square is rounded to canvas pixels by itself.
 */
import type { HotbarItemId } from "../hands/hotbarItems";

/** From a letter to its color. A letter without one is transparent. */
export type IconPalette = Readonly<Record<string, string | undefined>>;

/**
 * The record's type demands an icon for every item id, so a new item doesn't compile until it has
 * one. The rows must be 16 strings of 16 characters, since `drawHotbar` centres the icon by that
 * width. The dot is in no palette and therefore stays transparent; a letter missing from its
 * palette would vanish in the same way, without an error.
 */
export const HOTBAR_ICONS: Readonly<Record<HotbarItemId, { palette: IconPalette; rows: readonly string[] }>> =
  {
    hand: {
      palette: { k: "#3a1520", p: "#e7a3b3", P: "#c46f86", s: "#f4f1ea", S: "#2a2d38" },
      rows: [
        "......kk.kk.....",
        "...kkkppkppk....",
        "..kppkppkppkkk..",
        "..kppkppkppkppk.",
        "..kppkppkppkppk.",
        "..kppPppPppPppk.",
        "kkkpppppppppppk.",
        "kppkpppPPPppppk.",
        "kppppPPPPPPPppk.",
        ".kpppPPPPPPPpk..",
        "..kpppPPpPPppk..",
        "...kppppppppk...",
        "...kssssssssk...",
        "...kssssssssk...",
        "...kSSSSSSSSk...",
        "...kSSSSSSSSk...",
      ],
    },
    cig: {
      palette: {
        k: "#2a1a10",
        o: "#d98a3a",
        O: "#a35f1f",
        w: "#f6f2e8",
        a: "#9a948c",
        e: "#ff5a1f",
        y: "#ffd166",
        s: "#cfcac4",
      },
      rows: [
        "................",
        "....s...........",
        "...s...s........",
        "...s..s.........",
        "....s.s.........",
        "....s..s........",
        "...s..s.........",
        "..s..s..........",
        "..s.............",
        ".kkkkkkkkkkkkkk.",
        "keyawwwwwwwooook",
        "kyeawwwwwwwoOook",
        "keeawwwwwwwOOOOk",
        ".kkkkkkkkkkkkkk.",
        "................",
        "................",
      ],
    },
    beer: {
      palette: {
        k: "#140c06",
        g: "#e7c26a",
        b: "#6b3a12",
        h: "#c98a4a",
        B: "#3f2008",
        l: "#f2e2b0",
        r: "#b91c1c",
      },
      rows: [
        "......kkkk......",
        "......kggk......",
        "......kggk......",
        "......khbk......",
        "......khbk......",
        ".....khbbBk.....",
        "....khbbbbBk....",
        "....khbbbbBk....",
        "....kllllllk....",
        "....krrrrrrk....",
        "....krrllrrk....",
        "....krrrrrrk....",
        "....kllllllk....",
        "....khbbbbBk....",
        "....kbbbbBBk....",
        ".....kkkkkk.....",
      ],
    },
    vodka: {
      palette: { k: "#1b2a33", r: "#c81e1e", c: "#d8eef8", w: "#ffffff", q: "#a9d6ee", l: "#f8f8f8" },
      rows: [
        "......kkkk......",
        "......krrk......",
        "......krrk......",
        "......kwck......",
        "......kwck......",
        "....kkwccckk....",
        "....kwccccck....",
        "....kwqqqqqk....",
        "....kllllllk....",
        "....krrrrrrk....",
        "....krrrrrrk....",
        "....kllllllk....",
        "....kwqqqqqk....",
        "....kwqqqqqk....",
        "....kcqqqqck....",
        "....kkkkkkkk....",
      ],
    },
    gun: {
      palette: { k: "#0b0f14", S: "#1f2937", s: "#4b5563", h: "#9ca3af", w: "#7c4a1e", W: "#4a2a0e" },
      rows: [
        "................",
        "................",
        ".kk..........kk.",
        ".khkkkkkkkkkkhk.",
        "..kshhhhshhhhhhk",
        "..ksSSSSsssssssk",
        ".ksshhhhsSSSkkk.",
        ".ksssssssskk....",
        ".kwwskhksk......",
        "kwwwWk.ksk......",
        "kwwwWsssk.......",
        "kwwWkkkk........",
        "kwwWk...........",
        "kwWWk...........",
        ".kkk............",
        "................",
      ],
    },
    cocktail: {
      palette: { k: "#1b2a33", w: "#ffffff", l: "#8a8a8a", g: "#d9b05a", o: "#6a8f2a", s: "#cfe8f5" },
      rows: [
        "............g...",
        "...........g....",
        ".kkkkkkkkookkkk.",
        "kwwwwwwwwoowwwwk",
        ".kwlllllgllllsk.",
        "..kwlllgllllsk..",
        "...kwllllllsk...",
        "....kwllllsk....",
        ".....kwllsk.....",
        "......kssk......",
        "......kssk......",
        "......kssk......",
        "......kssk......",
        "....kksssskk....",
        "...kwwwsssssk...",
        "....kkkkkkkk....",
      ],
    },
  };

/** `cell` is the side of one of the icon's pixels; the letters of `recolored` replace the icon's own. */
export function drawPixelIcon(
  context: CanvasRenderingContext2D,
  id: HotbarItemId,
  x: number,
  y: number,
  cell: number,
  recolored?: IconPalette,
): void {
  const { palette, rows } = HOTBAR_ICONS[id];
  // A recolored letter wins even when its value is undefined, which makes its squares transparent.
  // Leaving the letter out keeps the icon's own color.
  const colors = recolored ? { ...palette, ...recolored } : palette;
  // Rounded up so that no seams open between squares. With a cell of 2.4 the columns start at 0,
  // 2, 5, 7 and 10, so steps of 2 and 3 alternate, and a side of 3 covers both. Neighbours may
  // overlap by a pixel, where the later one wins; a translucent color would show there as a darker
  // stripe.
  const side = Math.ceil(cell);
  for (let row = 0; row < rows.length; row++) {
    const letters = rows[row] ?? "";
    for (let column = 0; column < letters.length; column++) {
      const color = colors[letters.charAt(column)];
      if (!color) continue;
      context.fillStyle = color;
      // Each position is worked out from the icon's corner and not from the square before, so
      // rounding errors don't add up: from x 0, the sixteenth column starts at 36, the rounded 15
      // × 2.4.
      context.fillRect(Math.round(x + column * cell), Math.round(y + row * cell), side, side);
    }
  }
}
