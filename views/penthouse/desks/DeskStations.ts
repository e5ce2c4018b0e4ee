/*
 * Keeps a list of stations matching the book's desks, and owns what they share: furniture,
 * character shapes, smoke and a fixed set of lights. `sync` reconciles the list with the book and
 * lays it out again; `update` then runs each frame over the stations, the embers and the smoke.
 */
import { Color, Group, PointLight, type Vector3 } from "three";
import { SmokeParticles } from "../../kit/particles/SmokeParticles";
import type { DeskBook } from "../rules/DeskBook";
import { type DeskPlace, deskBounds, placeDesks } from "../rules/deskPlaces";
import { DeskCharacterKit } from "./buildDeskCharacter";
import { DeskFurnitureKit } from "./DeskFurnitureKit";
import { DeskStation, type StationSupplies } from "./DeskStation";

const DESK_LIGHTS_MAX = 6;
/**
 * `agentShare` is how far the light's color leans towards the agent's.
 */
const DESK_LIGHT = { color: "#8fb4ff", agentShare: 0.3, intensity: 1.3, distance: 3.2, y: 1.2, ahead: 0.05 };

/** One station for each desk that the book shows. */
export class DeskStations {
  readonly group = new Group();
  readonly smoke = new SmokeParticles();
  /** In the order of the book. */
  list: readonly DeskStation[] = [];
  bounds = deskBounds([]);

  readonly #book: DeskBook;
  readonly #supplies: StationSupplies;
  /** Always all of them, dark where there is no desk: another number of lights would recompile every shader. */
  readonly #lights = Array.from(
    { length: DESK_LIGHTS_MAX },
    () => new PointLight(DESK_LIGHT.color, 0, DESK_LIGHT.distance),
  );
  #roster = -1;

  constructor(book: DeskBook) {
    this.#book = book;
    this.#supplies = {
      furniture: new DeskFurnitureKit(),
      characters: new DeskCharacterKit(),
      smoke: this.smoke,
      book,
    };
    this.group.add(this.smoke.points, ...this.#lights);
  }

  get(id: string | null): DeskStation | undefined {
    return this.list.find(({ desk }) => desk.id === id);
  }

  /** Builds, removes and moves stations. False when neither the roster nor a color had changed. */
  sync(): boolean {
    const book = this.#book;
    // The color is checked apart from the roster, because a station's materials are colored only
    // when it is built.
    if (this.#roster === book.roster && this.list.every(hasSeatColor)) return false;
    this.#roster = book.roster;
    const desks = book.list();
    // A station is kept only for the very same desk object in the same color. It also keeps the
    // number it was built with, even if its place in the list changes.
    const kept = this.list.filter((station) => desks.includes(station.desk) && hasSeatColor(station));
    for (const station of this.list) if (!kept.includes(station)) station.dispose();
    this.list = desks.map(
      (desk, index) =>
        kept.find((station) => station.desk === desk) ?? new DeskStation(this.#supplies, desk, index + 1),
    );
    this.#layOut();
    return true;
  }

  update(dt: number, time: number, now: number, eye: Vector3): void {
    for (const station of this.list) station.update(dt, time, now, eye);
    // The ember materials are shared between figures, so they are driven here once per frame. Each
    // pulses between 1.3 and 2.7 at its own pace.
    this.#supplies.characters.embers.forEach((ember, index) => {
      ember.emissiveIntensity = 2 + 0.7 * Math.sin(time * (1.3 + 0.4 * index) + index);
    });
    this.smoke.update(dt);
  }

  /** For when the whole scene goes. */
  dispose(): void {
    // Stations spare the shared resources, which are therefore released here, once.
    const { furniture, characters } = this.#supplies;
    for (const resource of [...this.list, ...furniture.shared, ...characters.shared]) resource.dispose();
  }

  #layOut(): void {
    const places = placeDesks(this.list.length);
    this.bounds = deskBounds(places);
    for (const [index, station] of this.list.entries()) {
      station.moveTo(places[index] as DeskPlace);
      // Adding a group that is already a child is harmless: three.js detaches it first.
      this.group.add(station.group);
    }
    for (const [index, light] of this.#lights.entries()) {
      const station = this.list[index];
      light.intensity = station ? DESK_LIGHT.intensity : 0;
      if (!station) continue;
      // Reset before blending, as `lerp` changes the color in place and would otherwise drift
      // further at each layout.
      light.color.set(DESK_LIGHT.color).lerp(new Color(station.color), DESK_LIGHT.agentShare);
      light.position.set(station.x, DESK_LIGHT.y, station.z - DESK_LIGHT.ahead);
    }
  }
}

function hasSeatColor({ color, desk }: DeskStation): boolean {
  return color === desk.who.color;
}
