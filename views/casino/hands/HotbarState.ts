/*
 * Keeps the swap of items, smoking, drinking, the revolver and blackouts as plain numbers that
 * change with elapsed time. Input methods alter the state at once, and update advances it in a
 * fixed order: the swap first, since readiness depends on it, then the cigarette, raising,
 * drinking, refills and the gun, and last the blackout, which looks at the buzz just reached.
 * Events come back both from update and from several input methods, so a caller has to handle
 * both.
 */
import { clamp } from "#model/values/clamp";
import type { Cocktail } from "../games/cocktails";
import {
  CIGARETTE_STUB,
  type DrinkId,
  HOTBAR_ITEMS,
  type HotbarItemId,
  isDrink,
  REVOLVER_ROUNDS,
  slotOf,
} from "./hotbarItems";

export type HotbarEvent =
  | { type: "shot" | "dry" | "burn" | "flick" | "lit" | "wake" }
  | { type: "exhale"; strength: number }
  | { type: "empty"; item: DrinkId };

const SWITCH_S = 0.16;
const RAISE_PER_S = 3.2;
const DROP_PER_S = 4;
/** How far an item must be raised to be at the lips. */
export const AT_LIPS = { cig: 0.6, drink: 0.85 };
const CIGARETTE = { dragBurnPerS: 0.09, idleBurnPerS: 0.004, relightS: 1.3, minDragS: 0.25, maxDragS: 3 };
const REVOLVER = { reloadS: 1.5, coolS: 0.32, recoilFadePerS: 7 };
/**
 * Share of a full vessel drunk per second, so a beer lasts 1 / 0.11 = 9.1 s. BOTTLE_STRENGTH
 * divides by it, which holds the buzz per second of drinking at 0.032 for beer even if the pace is
 * changed.
 */
const SIP_PER_S = { beer: 0.11, vodka: 0.09, cocktail: 0.12 };
/** Of a whole bottle; a cocktail brings its own. */
const BOTTLE_STRENGTH = { beer: 0.032 / SIP_PER_S.beer, vodka: 0.085 / SIP_PER_S.vodka };
const BOTTLES = ["beer", "vodka"] as const;
const REFILL_S = 1.8;
const BURNING_SIP_S = 0.4;
const SOBERING_PER_S = 0.0165;
const BLACKOUT = { darkS: 1.1, wakeS: 1.6, dawnS: 1.9, endS: 3.2, buzzAfter: 0.35 };

/** What the walking player holds, and what it does to them. Times are seconds. */
export class HotbarState {
  slot = 0;
  /** The item in hand, which lags behind the selected one while they are swapped. */
  shown: HotbarItemId = "hand";
  /** 0 in view, 1 below it. */
  lower = 1;
  /** 0 at rest, 1 at the mouth. */
  raise = 0;
  using = false;
  /** Time since the slot was selected. */
  picked = 0;

  /** The cigarette's length. */
  cig = 1;
  lit = true;
  relight = 0;
  /** How long the current drag has lasted. */
  drawT = 0;
  /** Time of exhaling left. */
  exhale = 0;
  /** The exhale's strength, from 0 to 1. */
  exhaleK = 0;

  level: Record<DrinkId, number> = { beer: 1, vodka: 1, cocktail: 0 };
  cocktail: Cocktail | null = null;
  refill = { beer: 0, vodka: 0 };
  /** How long the current sip has lasted. */
  sipT = 0;

  ammo = REVOLVER_ROUNDS;
  /** Time of reloading left. */
  reload = 0;
  /** Time until the next shot can be fired. */
  cool = 0;
  recoil = 0;
  /** Shots fired. */
  spin = 0;

  buzz = 0;
  /** Time into a blackout; 0 while awake. */
  black = 0;

  get item(): HotbarItemId {
    return (HOTBAR_ITEMS[this.slot] ?? HOTBAR_ITEMS[0]).id;
  }

  /**
   * Selecting is not enough: the item must also be swapped in and almost fully in view. The bare
   * hand stays lowered, so it does not count as ready.
   */
  get ready(): boolean {
    return this.shown === this.item && this.lower < 0.05;
  }

  /** The reload's progress from 0 to 1. */
  get reloadK(): number {
    return this.reload > 0 ? 1 - this.reload / REVOLVER.reloadS : 0;
  }

  get blackAlpha(): number {
    // Rises over the first 1.1 s, stays at 1 until 1.9 s and falls to 0 at 3.2 s: 0.55 s in gives
    // 0.5, and so does 2.55 s.
    const { darkS, dawnS, endS } = BLACKOUT;
    return clamp(Math.min(this.black / darkS, (endS - this.black) / (endS - dawnS)), 0, 1);
  }

  get isDrinking(): boolean {
    return isDrink(this.shown) && this.using && this.raise > AT_LIPS.drink && this.level[this.shown] > 0;
  }

  nameOf(slot: number): string {
    const item = HOTBAR_ITEMS[slot];
    return (item?.id === "cocktail" && this.cocktail ? this.cocktail : item)?.name ?? "";
  }

  select(slot: number): HotbarEvent[] {
    if (!HOTBAR_ITEMS[slot] || slot === this.slot) return [];
    this.slot = slot;
    this.picked = 0;
    // shown still names the old item here, so a long vodka sip cut short by the switch still
    // burns.
    return this.release();
  }

  cycle(step: number): HotbarEvent[] {
    const count = HOTBAR_ITEMS.length;
    // The second remainder lets negative steps wrap as well: with six slots, -1 from slot 0 gives
    // 5.
    return this.select((((this.slot + step) % count) + count) % count);
  }

  press(): HotbarEvent[] {
    if (this.black > 0) return [];
    this.using = true;
    // A shot comes from the press itself, so holding the trigger does not repeat it.
    return this.#isGunReady ? this.#fire() : [];
  }

  release(): HotbarEvent[] {
    this.using = false;
    return [...this.#endDrag(), ...this.#endSip()];
  }

  reloadGun(): boolean {
    if (!this.#isGunReady || this.reload > 0 || this.ammo >= REVOLVER_ROUNDS) return false;
    this.reload = REVOLVER.reloadS;
    return true;
  }

  giveCocktail(cocktail: Cocktail): void {
    this.cocktail = cocktail;
    this.level.cocktail = 1;
  }

  reset(): void {
    // Keeps the object, so holders of a reference see the reset. This works because the state is
    // all in public fields; a private # field would not be copied.
    Object.assign(this, new HotbarState());
  }

  update(dt: number): HotbarEvent[] {
    const events: HotbarEvent[] = [];
    this.picked += dt;
    this.exhale = Math.max(0, this.exhale - dt);
    this.cool = Math.max(0, this.cool - dt);
    this.recoil = Math.max(0, this.recoil - REVOLVER.recoilFadePerS * dt);
    this.#switchItems(dt);
    this.#smoke(dt, events);
    const isRaising = this.ready && this.using && this.shown !== "gun" && this.#isShownUsable;
    this.raise = clamp(this.raise + (isRaising ? RAISE_PER_S : -DROP_PER_S) * dt, 0, 1);
    if (this.isDrinking) this.#drink(dt, events);
    else this.buzz = Math.max(0, this.buzz - SOBERING_PER_S * dt);
    this.#refillBottles(dt);
    this.#loadGun(dt);
    this.#passOut(dt, events);
    return events;
  }

  get #isGunReady(): boolean {
    return this.shown === "gun" && this.ready;
  }

  get #isShownUsable(): boolean {
    if (isDrink(this.shown)) return this.level[this.shown] > 0;
    return this.shown === "cig" ? this.lit : this.shown === "gun";
  }

  #switchItems(dt: number): void {
    const isSwitching = this.shown !== this.item;
    // 1 sinks the item and -1 lifts it. A used-up item sinks too, which hides it while it is relit
    // or refilled.
    const direction = isSwitching || !this.#isShownUsable ? 1 : -1;
    this.lower = clamp(this.lower + (direction * dt) / SWITCH_S, 0, 1);
    if (!isSwitching || this.lower < 1) return;
    this.shown = this.item;
    this.raise = 0;
    // Putting the gun away drops the reload, and as the rounds come at its end, none are gained.
    this.reload = 0;
  }

  #smoke(dt: number, events: HotbarEvent[]): void {
    // Handled before the check of the shown item, so that relighting goes on in the pocket.
    if (this.relight > 0) {
      this.relight = Math.max(0, this.relight - dt);
      if (this.relight > 0) return;
      this.cig = 1;
      this.lit = true;
      events.push({ type: "lit" });
    }
    if (this.shown !== "cig") return;
    const isDragging = this.ready && this.using;
    if (isDragging) this.drawT = Math.min(CIGARETTE.maxDragS, this.drawT + dt);
    this.cig -=
      dt * (isDragging && this.raise > AT_LIPS.cig ? CIGARETTE.dragBurnPerS : CIGARETTE.idleBurnPerS);
    if (this.cig > CIGARETTE_STUB) return;
    this.cig = CIGARETTE_STUB;
    this.lit = false;
    this.relight = CIGARETTE.relightS;
    events.push(...this.#endDrag(), { type: "flick" });
  }

  #endDrag(): HotbarEvent[] {
    const dragS = this.drawT;
    this.drawT = 0;
    // Too short a drag leaves an earlier exhale running untouched.
    if (dragS < CIGARETTE.minDragS) return [];
    this.exhaleK = Math.min(1, dragS / 2);
    this.exhale = 0.5 + 1.1 * this.exhaleK;
    return [{ type: "exhale", strength: this.exhaleK }];
  }

  #drink(dt: number, events: HotbarEvent[]): void {
    const item = this.shown as DrinkId;
    const amount = Math.min(this.level[item], SIP_PER_S[item] * dt);
    const strength = item === "cocktail" ? (this.cocktail?.strength ?? 0.3) : BOTTLE_STRENGTH[item];
    this.level[item] -= amount;
    this.buzz = Math.min(1, this.buzz + amount * strength);
    this.sipT += dt;
    // Rounding may leave a tiny rest that would put off the empty event, so less than 1e-6 counts
    // as empty.
    if (this.level[item] >= 1e-6) return;
    this.level[item] = 0;
    if (item === "cocktail") this.cocktail = null;
    else this.refill[item] = REFILL_S;
    events.push(...this.#endSip(), { type: "empty", item });
  }

  #endSip(): HotbarEvent[] {
    const burns = this.sipT > BURNING_SIP_S && (this.shown === "vodka" || this.shown === "cocktail");
    this.sipT = 0;
    return burns ? [{ type: "burn" }] : [];
  }

  #refillBottles(dt: number): void {
    for (const bottle of BOTTLES) {
      // Zero means that no refill is due; without this check a half-drunk bottle would be full
      // again at once.
      if (this.refill[bottle] === 0) continue;
      this.refill[bottle] = Math.max(0, this.refill[bottle] - dt);
      if (this.refill[bottle] === 0) this.level[bottle] = 1;
    }
  }

  #fire(): HotbarEvent[] {
    if (this.reload > 0 || this.cool > 0) return [];
    if (this.ammo === 0) {
      this.reloadGun();
      return [{ type: "dry" }];
    }
    this.ammo--;
    this.spin++;
    this.cool = REVOLVER.coolS;
    this.recoil = 1;
    return [{ type: "shot" }];
  }

  #loadGun(dt: number): void {
    if (this.reload > 0) {
      this.reload = Math.max(0, this.reload - dt);
      if (this.reload === 0) this.ammo = REVOLVER_ROUNDS;
    } else if (this.ammo === 0 && this.cool === 0) {
      // Refused unless the gun is up, so an empty gun that was put away starts loading when it is
      // next ready.
      this.reloadGun();
    }
  }

  #passOut(dt: number, events: HotbarEvent[]): void {
    if (this.black === 0) {
      if (this.buzz < 1) return;
      // Anything above 0 marks the blackout as begun. The release then reports a drag or sip that
      // was under way.
      this.black = 1e-6;
      events.push(...this.release());
      return;
    }
    // Compared before and after the step, so the wake comes once, even if a single long step also
    // passes the end.
    const wasOut = this.black < BLACKOUT.wakeS;
    this.black += dt;
    if (wasOut && this.black >= BLACKOUT.wakeS) {
      this.buzz = BLACKOUT.buzzAfter;
      events.push(...this.select(slotOf("hand")), { type: "wake" });
    }
    if (this.black >= BLACKOUT.endS) this.black = 0;
  }
}
