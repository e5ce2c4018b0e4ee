import { type Camera, Ray } from "three";
import { RenderPass } from "three/addons/postprocessing/RenderPass.js";
import type { SessionHud } from "../../kit/hud/SessionHud";
import { randomBetween } from "../../kit/random";
import type { Stage } from "../../kit/stage/Stage";
import type { Walker } from "../../kit/walk/Walker";
import type { Cocktail } from "../games/cocktails";
import { drawHotbar } from "../hud/drawHotbar";
import type { HudLayout } from "../hud/hudLayout";
import { drawCrosshair } from "../hud/overlayPainters";
import type { CasinoSound } from "../sound/CasinoSound";
import { GunReactions, type GunReactionsOptions } from "./GunReactions";
import { HandEffects, type Particles } from "./HandEffects";
import { HeldItemView } from "./HeldItemView";
import { type HotbarEvent, HotbarState } from "./HotbarState";
import { slotOf } from "./hotbarItems";
import { SHOT_RANGE, shotHit } from "./shotHit";

export interface HandsOptions extends Pick<GunReactionsOptions, "crowd" | "clock" | "doors" | "say"> {
  stage: Stage;
  particles: Particles;
  walker: Walker;
  /** The walker's eyes. */
  camera: Camera;
  sound: CasinoSound;
  hud: Pick<SessionHud, "banner">;
}

const GULP_EVERY_S = 0.42;
const SHOT_KICK = 0.045;
const SHOT_SPREAD = { sober: 0.004, perBuzz: 0.06 };

/** The walker's hotbar at work: its keys, the item in view, and what using it does to the hall and to the walker. */
export class Hands {
  readonly hotbar = new HotbarState();

  readonly #options: HandsOptions;
  readonly #view: HeldItemView;
  readonly #pass: RenderPass;
  readonly #effects: HandEffects;
  readonly #reactions: GunReactions;
  readonly #ray = new Ray();
  #gulpAt = 0;
  #wasReloading = false;

  constructor(options: HandsOptions) {
    const { stage, particles, camera } = options;
    const view = stage.own(new HeldItemView(stage.scene.environment));
    this.#options = options;
    this.#view = view;
    this.#effects = new HandEffects(stage.scene, particles, view, camera);
    this.#reactions = new GunReactions(options);
    this.#pass = Object.assign(new RenderPass(view.scene, view.camera), {
      clear: false,
      clearDepth: true,
      enabled: false,
    });
    stage.composer.insertPass(this.#pass, 1);
  }

  get isBlackedOut(): boolean {
    return this.hotbar.black > 0;
  }

  /** Sober and with empty paws, whether the walk begins or ends. */
  setWalking(isWalking: boolean): void {
    this.hotbar.reset();
    this.#pass.enabled = isWalking;
    this.#options.sound.stopDrag();
    this.#effects.darken();
  }

  /** Returns whether the key is the hotbar's. During a blackout every key is. */
  key(code: string, isRepeat: boolean): boolean {
    const { hotbar } = this;
    if (this.isBlackedOut) return true;
    if (/^Digit[1-6]$/.test(code)) this.#handle(hotbar.select(Number(code.at(-1)) - 1));
    else if (code === "KeyQ") this.#handle(hotbar.cycle(1));
    else if (code === "KeyR") hotbar.reloadGun();
    else if (code !== "KeyF") return false;
    else if (!isRepeat) this.use(true);
    return true;
  }

  use(isDown: boolean): void {
    this.#handle(isDown ? this.hotbar.press() : this.hotbar.release());
  }

  takeCocktail(cocktail: Cocktail): void {
    this.hotbar.giveCocktail(cocktail);
    this.#handle(this.hotbar.select(slotOf("cocktail")));
  }

  /** After the camera is placed. The walker is busy while seated or talking. */
  update(dt: number, isBusy: boolean): void {
    const { hotbar } = this;
    const { stage, clock, walker } = this.#options;
    if (isBusy && hotbar.using) this.use(false);
    this.#handle(hotbar.update(dt));
    walker.drunk = hotbar.buzz;
    walker.frozen = isBusy || this.isBlackedOut;
    this.#playSounds();
    this.#view.setAspect(stage.aspect);
    this.#view.update(dt, clock.time, hotbar, isBusy ? null : walker);
    this.#effects.fadeMuzzleLight(dt);
    if (isBusy) return;
    this.#effects.smoke(hotbar, dt);
    if (hotbar.shown === "gun" && hotbar.ready && hotbar.reload === 0)
      this.#reactions.aim(this.#lineOfSight());
  }

  /** Over all that hangs in the room, under the HUD. */
  drawBlackout(context: CanvasRenderingContext2D, { W, H }: HudLayout): void {
    if (!this.isBlackedOut) return;
    context.fillStyle = `rgba(0, 0, 0, ${this.hotbar.blackAlpha.toFixed(3)})`;
    context.fillRect(0, 0, W, H);
  }

  draw(context: CanvasRenderingContext2D, layout: HudLayout): void {
    const { shown, lower, recoil, buzz, reload } = this.hotbar;
    if (shown === "gun" && lower < 0.5) drawCrosshair(context, layout, recoil + 0.8 * buzz, reload > 0);
    drawHotbar(context, layout, this.hotbar, this.#options.walker.locked);
  }

  #playSounds(): void {
    const { shown, lit, using, raise, reload, isDrinking } = this.hotbar;
    const { clock, sound } = this.#options;
    if (isDrinking && clock.time >= this.#gulpAt) {
      this.#gulpAt = clock.time + GULP_EVERY_S;
      sound.gulp();
    }
    if (shown === "cig" && lit && using && raise > 0.3) sound.startDrag();
    else sound.stopDrag();
    if (reload > 0 && !this.#wasReloading) sound.reload();
    this.#wasReloading = reload > 0;
  }

  #handle(events: readonly HotbarEvent[]): void {
    const { sound, walker, hud } = this.#options;
    for (const event of events) {
      switch (event.type) {
        case "shot":
          this.#shoot();
          break;
        case "dry":
          sound.dryFire();
          break;
        case "exhale":
          sound.exhale(event.strength);
          break;
        case "empty":
          sound.clink();
          break;
        case "burn":
          walker.shake = 1;
          sound.cough();
          break;
        case "flick":
          this.#effects.sparkAtEmber("flick");
          break;
        case "lit":
          sound.lighter();
          this.#effects.sparkAtEmber("lit");
          break;
        case "wake":
          walker.reset();
          hud.banner = {
            text: "You blacked out",
            sub: "Came to by the door. The chips are all there.",
            t: 0,
          };
      }
    }
  }

  #shoot(): void {
    const { stage, sound, walker } = this.#options;
    this.#view.fired();
    sound.gunshot();
    walker.kick += SHOT_KICK;
    const ray = this.#lineOfSight();
    const spread = SHOT_SPREAD.sober + SHOT_SPREAD.perBuzz * this.hotbar.buzz;
    const stray = () => randomBetween(-spread, spread);
    ray.direction.add({ x: stray(), y: stray(), z: stray() }).normalize();
    const hit = shotHit(stage.scene, ray);
    this.#effects.shot(ray, hit);
    this.#reactions.shot(ray, hit?.distance ?? SHOT_RANGE);
  }

  #lineOfSight(): Ray {
    const { camera } = this.#options;
    this.#ray.origin.copy(camera.position);
    camera.getWorldDirection(this.#ray.direction);
    return this.#ray;
  }
}
