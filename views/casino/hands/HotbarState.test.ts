/*
 * Exercises the hotbar's state machine in simulated time, without rendering or a real clock. The
 * helpers step update by a fixed 0.01 s and collect the events, so a test reads as presses, spans
 * of time and expected events. Many spans are cut close to the durations in HotbarState, so a
 * changed timing there can break them.
 */
import { describe, expect, it } from "vitest";
import { COCKTAILS, type Cocktail } from "../games/cocktails";
import { type HotbarEvent, HotbarState } from "./HotbarState";
import { type HotbarItemId, slotOf } from "./hotbarItems";

const DT = 0.01;
const VELVET_TAIL = COCKTAILS.find(({ id }) => id === "velvet") as Cocktail;

function run(hotbar: HotbarState, seconds: number): HotbarEvent[] {
  return Array.from({ length: Math.round(seconds / DT) }, () => hotbar.update(DT)).flat();
}

function holding(id: HotbarItemId, hotbar = new HotbarState()): HotbarState {
  hotbar.select(slotOf(id));
  // Covers a full swap: 0.16 s to lower the old item and 0.16 s to raise the new one.
  run(hotbar, 0.35);
  return hotbar;
}

function fire(hotbar: HotbarState, shots: number): void {
  for (let shot = 0; shot < shots; shot++) {
    expect(hotbar.press()).toEqual([{ type: "shot" }]);
    hotbar.release();
    // Longer than the 0.32 s of cooling, so the next press can fire.
    run(hotbar, 0.35);
  }
}

describe("switching", () => {
  it("lowers the old item before it raises the new one, and ends its use", () => {
    const hotbar = holding("cig");
    hotbar.press();
    run(hotbar, 1);
    // A drag of 1 s gives a strength of 1 / 2 = 0.5 and 0.5 + 1.1 * 0.5 = 1.05 s of exhaling.
    expect(hotbar.select(slotOf("beer"))).toEqual([{ type: "exhale", strength: expect.closeTo(0.5) }]);
    expect(hotbar.exhale).toBeCloseTo(1.05);
    run(hotbar, 0.1);
    expect(hotbar).toMatchObject({ shown: "cig", ready: false });
    run(hotbar, 1);
    expect(hotbar).toMatchObject({ shown: "beer", ready: true, raise: 0, level: { beer: 1 } });
  });

  it("ignores the slot it has and slots it lacks, and cycles round", () => {
    const hotbar = holding("cocktail");
    for (const slot of [5, 6, -1]) hotbar.select(slot);
    // picked would have gone back to 0 had a slot been accepted. The glass is empty, so the item
    // stays lowered and is not ready.
    expect(hotbar).toMatchObject({ slot: 5, picked: expect.closeTo(0.35), ready: false });
    hotbar.cycle(1);
    run(hotbar, 1);
    expect(hotbar).toMatchObject({ shown: "hand", ready: false });
  });
});

describe("the cigarette", () => {
  it.each([
    [0.2, []],
    [2.8, [{ type: "exhale", strength: 1 }]],
  ])("after a drag of %s s gives %j", (seconds, events) => {
    const hotbar = holding("cig");
    hotbar.press();
    run(hotbar, seconds);
    expect(hotbar.release()).toEqual(events);
  });

  it("burns down to the stub, and a fresh one is lit even in the pocket", () => {
    const hotbar = holding("cig");
    hotbar.press();
    // Raising past 0.6 takes about 0.19 s, and burning from 1 to 0.2 at 0.09 per second about 8.9
    // s, so the stub is reached near 9.1 s. The remaining time lets the item sink.
    expect(run(hotbar, 9.3).map(({ type }) => type)).toEqual(["exhale", "flick"]);
    expect(hotbar).toMatchObject({ cig: 0.2, lit: false, lower: 1 });
    expect(hotbar.select(slotOf("gun"))).toEqual([]);
    expect(run(hotbar, 1.3)).toEqual([{ type: "lit" }]);
    expect(hotbar).toMatchObject({ cig: 1, lit: true });
  });
});

describe("drinks", () => {
  it.each([
    ["vodka", 0.5, [{ type: "burn" }]],
    ["vodka", 0.3, []],
    ["beer", 2, []],
  ] as const)("a sip of %s for %s s ends with %j", (id, seconds, events) => {
    const hotbar = holding(id);
    hotbar.press();
    // At 3.2 per second, 0.27 s brings the drink past 0.85, so the sip itself lasts about the
    // given time; it burns beyond 0.4 s.
    run(hotbar, 0.27 + seconds);
    expect(hotbar.release()).toEqual(events);
  });

  it("refills an emptied beer, and sobers up meanwhile", () => {
    const hotbar = holding("beer");
    hotbar.press();
    expect(run(hotbar, 9.6)).toEqual([{ type: "empty", item: "beer" }]);
    hotbar.release();
    // A whole beer gives 0.032 / 0.11 = 0.291; the last quarter of a second, spent not drinking,
    // takes off 0.004.
    expect(hotbar).toMatchObject({ level: { beer: 0 }, lower: 1, buzz: expect.closeTo(0.287) });
    run(hotbar, 1.8);
    expect(hotbar).toMatchObject({ level: { beer: 1 }, ready: true, buzz: expect.closeTo(0.257) });
  });

  it("takes a cocktail's name and strength, and serves it once", () => {
    const hotbar = new HotbarState();
    hotbar.giveCocktail(VELVET_TAIL);
    holding("cocktail", hotbar).press();
    expect(hotbar.nameOf(5)).toBe("The Velvet Tail");
    expect(run(hotbar, 8.7)).toEqual([{ type: "burn" }, { type: "empty", item: "cocktail" }]);
    expect(hotbar.buzz).toBeCloseTo(0.48);
    run(hotbar, 3);
    expect([hotbar.nameOf(5), hotbar.lower]).toEqual(["Cocktail", 1]);
  });

  it("blacks out at a full buzz and wakes once, in the dark, with empty paws", () => {
    const hotbar = holding("vodka");
    hotbar.buzz = 0.9;
    hotbar.press();
    let events: HotbarEvent[] = [];
    while (hotbar.black === 0) events = hotbar.update(DT);
    expect(events).toEqual([{ type: "burn" }]);
    hotbar.press();
    expect(run(hotbar, 0.55)).toEqual([]);
    expect(hotbar).toMatchObject({ using: false, blackAlpha: expect.closeTo(0.5) });
    expect(run(hotbar, 1.1)).toEqual([{ type: "wake" }]);
    expect(hotbar).toMatchObject({ blackAlpha: 1, item: "hand", buzz: expect.closeTo(0.35) });
    expect(run(hotbar, 1.6)).toEqual([]);
    expect(hotbar).toMatchObject({ black: 0, blackAlpha: 0 });
  });
});

describe("the revolver", () => {
  it("fires once a press, and only when it is up and has cooled", () => {
    const hotbar = new HotbarState();
    hotbar.select(slotOf("gun"));
    expect([...run(hotbar, 0.05), ...hotbar.press(), ...run(hotbar, 1)]).toEqual([]);
    expect(hotbar.press()).toEqual([{ type: "shot" }]);
    expect([...run(hotbar, 0.3), ...hotbar.press(), ...run(hotbar, 1)]).toEqual([]);
    expect(hotbar.ammo).toBe(5);
  });

  it("reloads by itself when empty", () => {
    const hotbar = holding("gun");
    expect(hotbar.reloadGun()).toBe(false);
    fire(hotbar, 6);
    // The reload began by itself once the gun had cooled, so this press gives neither a shot nor a
    // dry click.
    expect(hotbar.press()).toEqual([]);
    run(hotbar, 1.5);
    fire(hotbar, 6);
  });

  it("abandons a reload when it is put away", () => {
    const hotbar = holding("gun");
    fire(hotbar, 2);
    expect(hotbar.reloadGun()).toBe(true);
    // Longer than the 1.5 s reload, so ammo would be back at 6 had the reload gone on.
    run(holding("beer", hotbar), 2);
    run(holding("gun", hotbar), 2);
    expect(hotbar.ammo).toBe(4);
  });
});
