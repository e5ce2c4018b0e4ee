const FACES = [
  '400 16px "Press Start 2P"',
  '500 16px "Chakra Petch"',
  '600 16px "Chakra Petch"',
  '700 16px "Chakra Petch"',
  '700 16px "JetBrains Mono"',
];

/**
 * Text on a canvas doesn't wait for its font: what is drawn too early is drawn in another one. Never fails, since
 * that is better than no picture.
 */
export async function loadCanvasFonts(): Promise<void> {
  try {
    await Promise.all(FACES.map((face) => document.fonts.load(face)));
  } catch {}
}
