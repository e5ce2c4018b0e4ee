/*
 * Animates a ring of asset and scanner nodes around a pulsing core, with particles flying over it.
 * At each frame the canvas is fitted, the nodes are laid out again if the size or the assets
 * changed, the particles advance, and then all is painted from back to front: grid, links, spokes
 * and nodes, core, particles. The particle list is shared with the page and changed in place,
 * while the node list is replaced, so readers must take it from the field each time.
 */
import type { CryptoSeries } from "#model/engine/crypto";
import { clamp } from "#model/values/clamp";
import { drawGlowing } from "#ui/kit/canvas/drawGlowing";
import { onDisplayFrame } from "#ui/kit/canvas/onDisplayFrame";
import { fillDisc } from "#ui/kit/canvas/shapes";
import { formatProbability } from "../hudFormats";
import { type FieldNode, kindColors, layOutNodes } from "./fieldNodes";
import {
  centerOf,
  drawBrightDot,
  drawLine,
  fitCanvas,
  hudColors,
  hudFonts,
  pointBetween,
  type Surface,
  withOpacity,
} from "./hudCanvas";
import { advanceParticles, particlePhases, type SignalParticle } from "./signalParticles";

/** The lists that page and loop share: the page appends particles, the loop does all else. */
export interface ConvergenceField {
  particles: SignalParticle[];
  nodes: FieldNode[];
}

interface Frame extends Surface {
  timeMs: number;
  /** Drives everything that pulses, in radians. */
  phase: number;
}

const GRID_PX = 34;
/**
 * A pulse of 2π takes about 157 frames, so its pace follows the display; the travelling dots go by
 * timeMs instead.
 */
const PHASE_PER_FRAME = 0.04;
/** From a node's rim to the middle of a text beside it. */
const TEXT_GAP_PX = 11;

/** Draws the field at every frame of the display, until the returned function is called. */
export function convergenceFieldLoop(
  canvas: HTMLCanvasElement | null,
  field: ConvergenceField,
  getAssets: () => CryptoSeries[],
): () => void {
  let phase = 0;
  let shownAssets: CryptoSeries[] | undefined;

  return onDisplayFrame((timeMs) => {
    const surface = fitCanvas(canvas);
    if (!surface) return;
    // Assets are compared by identity: a list changed in place would keep its old layout.
    if (surface.isResized || shownAssets !== getAssets()) {
      shownAssets = getAssets();
      field.nodes = layOutNodes(shownAssets, surface);
    }
    phase += PHASE_PER_FRAME;
    advanceParticles(field.particles, surface);
    drawField({ ...surface, timeMs, phase }, field);
  });
}

function drawField(frame: Frame, { nodes, particles }: ConvergenceField): void {
  const { context, width, height } = frame;
  context.clearRect(0, 0, width, height);
  context.textAlign = "center";
  context.textBaseline = "middle";
  drawGrid(frame);
  drawLinks(frame, nodes);
  for (const node of nodes) {
    drawSpoke(frame, node);
    if (node.kind === "asset") drawAssetNode(frame, node);
    else drawScannerNode(frame, node);
  }
  drawCore(frame);
  // The oldest particle comes first in the list and is painted last, on top of the newer ones.
  for (const particle of particles.toReversed()) drawParticle(frame, particle);
}

function drawGrid({ context, width, height }: Frame): void {
  context.fillStyle = withOpacity(hudColors.primary, 0.07);
  for (let x = GRID_PX; x < width; x += GRID_PX) context.fillRect(x, 0, 1, height);
  for (let y = GRID_PX; y < height; y += GRID_PX) context.fillRect(0, y, width, 1);
}

function drawLinks({ context, width, height, timeMs, phase }: Frame, nodes: FieldNode[]): void {
  // At 600 by 400 px, nodes up to 288 px apart are linked.
  const reach = 0.72 * Math.min(width, height);
  nodes.forEach((from, i) => {
    nodes.forEach((to, j) => {
      // The test of j skips a node's link to itself and the second copy of each pair.
      if (j <= i || Math.hypot(to.x - from.x, to.y - from.y) > reach) return;
      // Swings between 0 and 0.1; below 0, withOpacity could not write it as two hex digits. The
      // indexes shift the phase, so that the links do not pulse in step.
      const opacity = 0.05 + 0.05 * Math.sin(1.3 * phase + 1.7 * i + j);
      const dot = pointBetween(from, to, fractionOf(timeMs / 900 + 0.13 * i + 0.07 * j));
      drawLine(context, [from, to], withOpacity(hudColors.accent, opacity));
      fillDisc(context, dot.x, dot.y, 1.5, withOpacity(hudColors.accent, 0.3 + opacity));
    });
  });
}

function drawSpoke(frame: Frame, node: FieldNode): void {
  const { context, timeMs, phase } = frame;
  const center = centerOf(frame);
  context.setLineDash([2, 6]);
  // A falling offset moves the dashes outward from the center, by one pixel in 60 ms.
  context.lineDashOffset = -timeMs / 60;
  drawLine(context, [center, node], withOpacity(hudColors.lightSky, 0.1 + 0.06 * Math.sin(phase + node.ang)));
  // The context keeps its dashes, which would carry over to the links of the next frame.
  context.setLineDash([]);
  const dot = pointBetween(center, node, fractionOf(timeMs / 1400 + node.ang));
  fillDisc(context, dot.x, dot.y, 1.6, withOpacity(hudColors.lightSky, 0.5));
}

function drawAssetNode({ context }: Frame, node: FieldNode): void {
  // A missing probability is drawn as 0.5, with a radius of 7 px, but the text below gets the raw
  // value and shows it as missing. At 0.8 the radius is 8.2 px and the glow 16 px.
  const probability = clamp(node.a?.modelProb ?? 0.5, 0, 1);
  const radius = 5 + 4 * probability;
  drawRing(context, node, radius, 1.5, 8 + 10 * probability);
  context.font = hudFonts.bold;
  context.fillStyle = hudColors.bright;
  context.fillText(node.label, node.x, node.y - radius - TEXT_GAP_PX);
  context.font = hudFonts.plain;
  context.fillStyle = hudColors.muted;
  context.fillText(formatProbability(node.a?.modelProb), node.x, node.y + radius + TEXT_GAP_PX);
}

function drawScannerNode({ context }: Frame, node: FieldNode): void {
  const radius = 8.5;
  drawRing(context, node, radius, 1.8, 13);
  context.font = hudFonts.bold;
  context.fillStyle = kindColors[node.kind];
  context.fillText(node.label.charAt(0), node.x, node.y + 1);
  context.font = hudFonts.plain;
  context.fillText(node.label, node.x, node.y + radius + TEXT_GAP_PX);
}

function drawRing(
  context: CanvasRenderingContext2D,
  node: FieldNode,
  radius: number,
  ringPx: number,
  glowPx: number,
): void {
  const color = kindColors[node.kind];
  // The ring is a full disc with a ground-colored one on top: a radius of 8.5 and a ring of 1.8 px
  // give discs of 9.4 and 7.6 px. The inner one also hides the lines that end at the node.
  drawGlowing(context, color, glowPx, () => fillDisc(context, node.x, node.y, radius + ringPx / 2, color));
  fillDisc(context, node.x, node.y, radius - ringPx / 2, hudColors.ground);
}

function drawCore(frame: Frame): void {
  const { context, phase } = frame;
  const center = centerOf(frame);
  // Breathes between 22 and 30 px.
  const radius = 26 + 4 * Math.sin(phase);
  const glow = context.createRadialGradient(center.x, center.y, 0, center.x, center.y, radius);
  glow.addColorStop(0, withOpacity(hudColors.lightSky, 0.9));
  glow.addColorStop(0.4, withOpacity(hudColors.primary, 0.5));
  glow.addColorStop(1, withOpacity(hudColors.primary, 0));
  fillDisc(context, center.x, center.y, radius, glow);
  drawBrightDot(context, center, 5, 16);
}

function drawParticle({ context }: Frame, particle: SignalParticle): void {
  // The outcome shows only once a particle is leaving; before that it has the color of its kind.
  const outcomeColor = particle.win ? hudColors.good : hudColors.bad;
  const color = particle.ph === particlePhases.leaving ? outcomeColor : kindColors[particle.kind];
  drawGlowing(context, color, 10, () => {
    context.globalAlpha = particle.a;
    fillDisc(context, particle.x, particle.y, particle.r, color);
  });
}

/** From 0 up to 1, for negative values too. */
function fractionOf(value: number): number {
  // Math.floor rounds down, so the angle -1.57 gives 0.43, where % 1 would give -0.57 and put the
  // dot outside its line.
  return value - Math.floor(value);
}
