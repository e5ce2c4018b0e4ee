/*
 * Turns what happens in the race, and each payday, into effects, feed lines, floating words and
 * camera cues. It keeps no state beyond its parts: the race decides what happened, and show picks
 * the staging by the event's kind. Sprints and pull-ups reach the camera through #cueFinale, which
 * gives way to fireworks, while a payday cues it directly. Pulses that must wait for coins to land
 * are put on the scene's clock.
 */
import { isMissing } from "#ui/kit/formatters";
import type { SessionHud } from "../kit/hud/SessionHud";
import type { SceneClock } from "../kit/SceneClock";
import type { PaydayEvent } from "../kit/session/MilestoneTracker";
import { madeMoney, pnlText, type Settled } from "../kit/session/settledMoney";
import { R0, stallOf, XF } from "./course/courseGeometry";
import type { RaceOverlays } from "./overlays/RaceOverlays";
import { type CameraCue, type RaceCamera, SADDLE_HEIGHT } from "./RaceCamera";
import type { RaceWorld } from "./RaceWorld";
import type { GateRunner } from "./rules/GateRunner";
import type { RaceEvent } from "./rules/Race";
import type { Racer } from "./rules/Racer";

interface SceneParts {
  clock: SceneClock;
  world: RaceWorld;
  camera: RaceCamera;
  hud: SessionHud;
  overlays: RaceOverlays;
}

const WIN_COLOR = "#6EE7B7";
const LOSS_COLOR = "#FCA5A5";
/** Until the first coins land in the winner's circle, and the first of a stake in the paddock. */
const WIN_FLIGHT_S = 1.4;
const LOSS_FLIGHT_S = 1.3;

/**
 * Templates, some of them incomplete: wire lacks its tz, and pullUp its tx, tz and yaw, which are
 * filled in from the racer when the cue is made.
 */
const cues = {
  payday: { tx: -2.6, ty: 3.2, tz: 0, yaw: 0, pitch: 0.34, dist: 20, hold: 3 },
  wire: { tx: XF + 0.4, ty: SADDLE_HEIGHT, yaw: -0.8, pitch: 0.3, dist: 8.5, hold: 2.6 },
  pullUp: { ty: 0.5, pitch: 0.45, dist: 8, hold: 2.6 },
};

/** Stages each event of the race: its effects, its words on the screen, and the tour's cut to it. */
export class RaceDirector {
  readonly #parts: SceneParts;

  constructor(parts: SceneParts) {
    this.#parts = parts;
  }

  show(event: RaceEvent): void {
    const { hud, overlays, camera } = this.#parts;
    switch (event.kind) {
      case "walkIn":
        this.#announce(event.runner);
        break;
      case "scratch":
        overlays.floats.add(event.runner.pose, "SCRATCHED", LOSS_COLOR, { life: 1.2 });
        break;
      case "walkOut":
        hud.log(`↺ scratched: skipped ${event.runner.market}`, "neutral");
        break;
      case "break":
        this.#openGate(event.racer, event.isFromSignal);
        break;
      case "sprint":
        // Aimed at the racer's own lane on the far straight, where z is negative. The hold covers
        // the run and the moment after it, so a sprint of 2 s is held for 4.6 s.
        this.#cueFinale({
          ...cues.wire,
          tz: -(R0 + event.racer.offset),
          hold: event.seconds + cues.wire.hold,
        });
        break;
      case "photoFinish":
        this.#photoFinish(event.racer);
        break;
      case "pullUp":
        this.#pullUp(event.racer);
        break;
      case "leave":
        // Lets go of a racer that leaves the track, or the camera would stay with it. When another
        // one is followed, nothing changes.
        if (camera.modes.followed === event.racer) camera.modes.follow(null);
    }
  }

  payday(event: PaydayEvent): void {
    const { world, hud, camera } = this.#parts;
    world.course.crowdFlash = 1;
    // The larger value wins, so a payday doesn't dim the full flash of a photo finish in the same
    // frame.
    world.course.flash = Math.max(world.course.flash, 0.6);
    world.effects.payday();
    hud.payday(event);
    // Goes straight to the camera, since #cueFinale would hold it back now that the fireworks are
    // up.
    camera.cue(cues.payday);
  }

  /** A payday's own racer starts its sprint in the same frame, and would take the camera from the fireworks. */
  #cueFinale(cue: CameraCue): void {
    const { world, camera } = this.#parts;
    // A cue held back here is dropped, not put off until the fireworks end.
    if (!world.effects.hasFireworks) camera.cue(cue);
  }

  #announce({ signal, market, whaleBet, isWhale }: GateRunner): void {
    // The wording depends on whether there is a whale bet to quote, while the tone below depends
    // on isWhale.
    const call = whaleBet
      ? `🐋 ${whaleBet} on ${market}`
      : `🐎 momentum: ${market} ${signal.direction.toUpperCase()}`;
    this.#parts.hud.log(`${call} — to the gate`, isWhale ? "whale" : "momo");
  }

  #openGate({ pose, offset }: Racer, isFromSignal: boolean): void {
    const { world, overlays } = this.#parts;
    const stall = world.course.stalls[stallOf(offset)];
    // The gate opens and its load drops to 0 at once, instead of draining away over the next
    // frames. A lane with no stall is passed over.
    if (stall) Object.assign(stall, { open: 1, load: 0 });
    world.effects.breakFromGate(pose);
    // Just a break that came from a signal gets the call; others leave the gate without words.
    if (isFromSignal) overlays.floats.add(pose, "AND THEY’RE OFF · BUY", lighten(pose.silks));
  }

  #photoFinish({ pose, label, result }: Racer): void {
    // A racer without a result gets no finish at all: no flash, no coins and no line in the feed.
    if (!result) return;
    const { world, hud, overlays, clock } = this.#parts;
    const { text, color, tone } = describeMoney(result, "WIN");
    world.course.flash = 1;
    world.effects.photoFinish(pose, result.pnlUsd);
    // Counted on the scene's clock, so the winner's circle lights up as the coins land and not as
    // they are thrown.
    clock.later(WIN_FLIGHT_S, () => world.course.pulseWins());
    overlays.flash = 1;
    overlays.floats.add(pose, text, color, { isBig: true });
    hud.log(`🏁 first past the wire ${text} · ${label}`, tone);
  }

  #pullUp({ pose, label, result }: Racer): void {
    if (!result) return;
    const { world, hud, overlays, clock } = this.#parts;
    const { text, color, tone } = describeMoney(result, "LOSS");
    world.effects.pullUp(pose);
    clock.later(LOSS_FLIGHT_S, () => world.course.pulseLoss());
    overlays.floats.add(pose, text, color);
    hud.log(`🐴 pulled up ${text} · ${label}`, tone);
    // The camera swings 0.4 of the way round to the horse's side of the course. At x 6 and z 5 the
    // angle is atan2(5, 5) = 0.79, which gives a yaw of 0.31.
    this.#cueFinale({ ...cues.pullUp, tx: pose.x, tz: pose.z, yaw: 0.4 * Math.atan2(pose.x - 1, pose.z) });
  }
}

/** A horse runs by who was right, but its amount shows what was made or lost. */
function describeMoney(settled: Settled, unknown: string) {
  // With no amount known the caller's word is shown, WIN or LOSS, and the color and tone still
  // come from madeMoney.
  const text = isMissing(settled.pnlUsd) ? unknown : pnlText(settled);
  return madeMoney(settled)
    ? ({ text, color: WIN_COLOR, tone: "win" } as const)
    : ({ text, color: LOSS_COLOR, tone: "loss" } as const);
}

/** The silks' own colors are too dark for lettering at night. */
function lighten(color: string): string {
  // Keeps 55% of the silks' color, so a channel at 0 rises to about 115 of 255.
  return `color-mix(in srgb, ${color}, white 45%)`;
}
