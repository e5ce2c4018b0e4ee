import type { FieldKind, FieldNode } from "./fieldNodes";
import { centerOf, type Point, pointBetween, pointOnCircle, type Size } from "./hudCanvas";

export const particlePhases = { flyingIn: 0, falling: 1, orbiting: 2, leaving: 3 } as const;

type ParticlePhase = (typeof particlePhases)[keyof typeof particlePhases];

export interface SignalParticle extends Point {
  kind: FieldKind;
  /** The point that it flies to */
  tx: number;
  ty: number;
  ph: ParticlePhase;
  /** Radius in pixels */
  r: number;
  /** The orbit's radius, angle and frames left */
  orbR: number;
  orbA: number;
  orbT: number;
  /** Drawn by chance when it leaves: a decoration, not the result of a trade. */
  win: boolean;
  /** Opacity */
  a: number;
}

const MAX_PARTICLES = 60;
const FALLBACK_SIZE: Size = { width: 600, height: 400 };

/** What one frame does to a particle in each phase. */
const steps: Record<ParticlePhase, (particle: SignalParticle, size: Size) => void> = {
  [particlePhases.flyingIn](particle, size) {
    if (approachTarget(particle, 0.045) > 6) return;
    particle.ph = particlePhases.falling;
    aimAt(particle, centerOf(size));
  },
  [particlePhases.falling](particle, size) {
    // The centre moves when the window is resized.
    aimAt(particle, centerOf(size));
    if (approachTarget(particle, 0.05) > 10) return;
    particle.ph = particlePhases.orbiting;
    particle.orbR = randomBetween(16, 30);
    particle.orbA = randomBetween(0, 7);
    particle.orbT = randomBetween(40, 90);
  },
  [particlePhases.orbiting](particle, size) {
    const center = centerOf(size);
    particle.orbA += 0.09;
    particle.orbT -= 1;
    Object.assign(particle, pointOnCircle(center, particle.orbR, particle.orbA));
    if (particle.orbT > 0) return;
    particle.ph = particlePhases.leaving;
    particle.win = Math.random() > 0.46;
    aimAt(particle, { x: center.x + randomBetween(-30, 30), y: particle.win ? -20 : size.height + 20 });
  },
  [particlePhases.leaving](particle) {
    approachTarget(particle, 0.06);
    particle.a -= 0.02;
  },
};

/** A particle just outside of the field, aimed at the node of its kind. */
export function spawnSignalParticle(
  canvas: HTMLCanvasElement | null,
  kind: FieldKind,
  nodes: FieldNode[],
): SignalParticle {
  const size = canvas ? { width: canvas.clientWidth, height: canvas.clientHeight } : FALLBACK_SIZE;
  const target = pickNode(kind, nodes) ?? pickNode("asset", nodes) ?? nodes[0] ?? centerOf(size);
  return {
    ...pickEdgePoint(size),
    kind,
    tx: target.x,
    ty: target.y,
    ph: particlePhases.flyingIn,
    r: kind === "whale" ? randomBetween(3, 5.5) : randomBetween(1.8, 3.2),
    orbR: 0,
    orbA: 0,
    orbT: 0,
    win: false,
    a: 1,
  };
}

/** Moves the particles by one frame, in place. Those that have faded go, and the oldest of too many. */
export function advanceParticles(particles: SignalParticle[], size: Size): void {
  for (const particle of particles) steps[particle.ph](particle, size);
  const remaining = particles.filter(({ a }) => a > 0).slice(-MAX_PARTICLES);
  particles.splice(0, particles.length, ...remaining);
}

/** Moves by a share of the way to the target; returns the distance that is left. */
function approachTarget(particle: SignalParticle, share: number): number {
  Object.assign(particle, pointBetween(particle, { x: particle.tx, y: particle.ty }, share));
  return Math.hypot(particle.tx - particle.x, particle.ty - particle.y);
}

function aimAt(particle: SignalParticle, { x, y }: Point): void {
  particle.tx = x;
  particle.ty = y;
}

function pickNode(kind: FieldKind, nodes: FieldNode[]): FieldNode | undefined {
  const candidates = nodes.filter((node) => node.kind === kind);
  return candidates[Math.floor(Math.random() * candidates.length)];
}

function pickEdgePoint({ width, height }: Size): Point {
  const beyond = (length: number) => (Math.random() < 0.5 ? -10 : length + 10);
  return Math.random() < 0.5
    ? { x: randomBetween(0, width), y: beyond(height) }
    : { x: beyond(width), y: randomBetween(0, height) };
}

function randomBetween(min: number, max: number): number {
  return min + (max - min) * Math.random();
}
