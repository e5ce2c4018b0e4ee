/*
 * Builds the night course as one three.js group and turns a few fading levels into light on it.
 * The constructor lets the builders fill two shared batches, solid and glow, and merges them at
 * the end into two meshes; the rest joins the group as separate objects. Callers raise `flash`,
 * `crowdFlash` or a pulse, or write to the stalls. `update` then lowers the levels, copies them
 * into the shared uniforms, sizes and brightens the halos, and steps the gate.
 */
import {
  Group,
  Mesh,
  MeshBasicMaterial,
  PlaneGeometry,
  RingGeometry,
  ShaderMaterial,
  type Texture,
} from "three";
import { VertexColorBatch } from "../../kit/meshes/VertexColorBatch";
import { makeGlowTexture } from "../../kit/particles/glowTexture";
import { ringMaterial } from "../effects/GroundRings";
import { R0, TW, WINNERS_CIRCLE, XF } from "./courseGeometry";
import { addTowers, buildLightCones } from "./floodlights";
import { addGrandstand, buildCrowd, buildTitleSigns } from "./grandstand";
import { buildGroundShader } from "./groundShader";
import { addLandmarks, BARN_LAMP } from "./landmarks";
import { buildNightSky } from "./nightSky";
import { buildRails } from "./rails";
import { type StallState, StartingGate } from "./StartingGate";
import { glowSprite, type Halo, PAINT, RENDER_ORDER, type Scenery, solidMaterial } from "./scenery";

/**
 * Level lost per second: from 1, a flash is gone after about 0.42 s, the crowd's after 2.5 s and a
 * pulse after 0.83 s.
 */
const FADE_PER_SEC = { flash: 2.4, crowdFlash: 0.4, pulse: 1.2 };

/**
 * Scale and opacity at rest, to which `update` adds. The finish rests at 0 and shows only during a
 * flash; the other two keep a faint glow.
 */
const HALOS = {
  finish: { color: "#FFFFFF", scale: 6, opacity: 0, at: [XF, 2.2, -R0 - TW / 2] },
  wins: { color: PAINT.gold, scale: 5, opacity: 0.16, at: [WINNERS_CIRCLE.x, 0.5, WINNERS_CIRCLE.z] },
  losses: { color: "#EF4444", scale: 3.2, opacity: 0.22, at: BARN_LAMP },
} satisfies Record<string, Halo>;

/** The course at night: all that stands still, and the lights by which it answers the race. */
export class RaceCourse {
  readonly group = new Group();
  /**
   * Must stay above the halo sprites: field initialisers run from top to bottom, and theirs read
   * this texture.
   */
  readonly glowTex = makeGlowTexture();
  readonly gate: StartingGate;
  /** The photo finish's flash and the crowd's flashbulbs. Set to at most 1, they fade by themselves. */
  flash = 0;
  crowdFlash = 0;
  winsPulse = 0;
  lossPulse = 0;

  /**
   * The ground's and the crowd's materials hold this very object, so writing a `value` reaches
   * both.
   */
  readonly #uniforms = {
    time: { value: 0 },
    pixelScale: { value: 1 },
    flash: { value: 0 },
    loss: { value: 0 },
    crowdFlash: { value: 0 },
    flashCycles: { value: 0 },
  };
  readonly #finishFlash = glowSprite(this.glowTex, HALOS.finish);
  readonly #winsGlow = glowSprite(this.glowTex, HALOS.wins);
  readonly #lossLamp = glowSprite(this.glowTex, HALOS.losses);
  readonly #winsRing = new Mesh(
    new RingGeometry(1.57, 1.67, 64).rotateX(-Math.PI / 2),
    ringMaterial(PAINT.gold),
  );

  constructor(signTex: Texture) {
    const scenery: Scenery = { solid: new VertexColorBatch(), glow: new VertexColorBatch() };
    addGrandstand(scenery);
    addTowers(scenery);
    addLandmarks(scenery);
    this.gate = new StartingGate(scenery);
    this.#winsRing.position.set(WINNERS_CIRCLE.x, 0.055, WINNERS_CIRCLE.z);
    this.group.add(
      this.#buildGround(),
      ...buildNightSky(this.glowTex, this.#uniforms),
      buildRails(),
      buildCrowd(scenery, this.#uniforms),
      ...buildTitleSigns(scenery, signTex),
      buildLightCones(),
      this.gate.group,
      this.#finishFlash,
      this.#winsRing,
      this.#winsGlow,
      this.#lossLamp,
    );
    // Comes last because `buildCrowd` and `buildTitleSigns` above still add to the batches.
    this.group.add(...mergeScenery(scenery));
  }

  get stalls(): StallState[] {
    return this.gate.stalls;
  }

  pulseWins(): void {
    this.winsPulse = 1;
  }

  pulseLoss(): void {
    this.lossPulse = 1;
  }

  /** Of the stars and the crowd. */
  setPixelScale(scale: number): void {
    this.#uniforms.pixelScale.value = scale;
  }

  /**
   * `dt` is in seconds. Levels fade before they are shown, so a flash set to 1 appears at 0.4 when
   * the step is 0.25 s.
   */
  update(dt: number, time: number): void {
    this.flash = Math.max(0, this.flash - FADE_PER_SEC.flash * dt);
    this.crowdFlash = Math.max(0, this.crowdFlash - FADE_PER_SEC.crowdFlash * dt);
    this.winsPulse = Math.max(0, this.winsPulse - FADE_PER_SEC.pulse * dt);
    this.lossPulse = Math.max(0, this.lossPulse - FADE_PER_SEC.pulse * dt);
    const { flash, winsPulse, lossPulse } = this;

    const uniforms = this.#uniforms;
    uniforms.time.value = time;
    uniforms.flash.value = flash;
    uniforms.loss.value = lossPulse;
    // The photo finish sets off the stands too: a flash of 0.5 counts as a crowd flash of 0.3,
    // unless that is already stronger.
    uniforms.crowdFlash.value = Math.max(this.crowdFlash, 0.6 * flash);
    // Summed, not time × rate: a changing rate would then skip more cycles the longer the view has run.
    uniforms.flashCycles.value += (0.05 + 1.6 * uniforms.crowdFlash.value) * dt;

    this.#finishFlash.visible = flash > 0;
    this.#finishFlash.material.opacity = 0.9 * flash;
    this.#finishFlash.scale.setScalar(HALOS.finish.scale + 5 * flash);
    this.#winsRing.material.opacity = 0.55 + 0.45 * winsPulse + 0.05 * Math.sin(2 * time);
    this.#winsGlow.material.opacity = HALOS.wins.opacity + 0.5 * winsPulse;
    this.#winsGlow.scale.setScalar(HALOS.wins.scale + 3 * winsPulse);
    this.#lossLamp.material.opacity = HALOS.losses.opacity + 0.6 * lossPulse + 0.04 * Math.sin(1.3 * time);
    // This clears the marks left by `makeWayFor`, so the horses must be reported before `update`
    // runs.
    this.gate.update(dt);
  }

  /** Without depth, it never fights with the shadows and rings that lie on it. */
  #buildGround(): Mesh {
    // The turn and the shift are baked into the vertices, because the ground shader reads
    // `position.xz` as the place on the course.
    const ground = new Mesh(
      new PlaneGeometry(96, 76).rotateX(-Math.PI / 2).translate(1, 0, -2),
      new ShaderMaterial({ ...buildGroundShader(), uniforms: this.#uniforms, depthWrite: false }),
    );
    ground.renderOrder = RENDER_ORDER.ground;
    return ground;
  }
}

function mergeScenery({ solid, glow }: Scenery): Mesh[] {
  return [
    new Mesh(solid.build(), solidMaterial()),
    new Mesh(glow.build(), new MeshBasicMaterial({ vertexColors: true })),
  ];
}
