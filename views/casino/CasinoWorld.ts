/*
 * Builds what stands in the casino, adds it to the stage's scene and moves it on in each update.
 * The parts share their kits: the crew, the club, the bartender and the smokers take one
 * `CrewKit`, while the hall, the shell and the sparks draw on one `ItemKit`. The order of the
 * fields matters, because a kit has to exist before the parts that take it.
 */
import { CrewKit } from "../kit/crew/CrewKit";
import { SmokeParticles } from "../kit/particles/SmokeParticles";
import { SparkParticles } from "../kit/particles/SparkParticles";
import type { Stage } from "../kit/stage/Stage";
import { CasinoLights } from "./CasinoLights";
import { ClubRoom } from "./club/ClubRoom";
import { FloorCrew } from "./crew/FloorCrew";
import { HallBartender } from "./crew/HallBartender";
import { Smokers } from "./crew/Smokers";
import { CasinoHall } from "./hall/CasinoHall";
import { buildHallShell } from "./hall/hallShell";
import { ChipPile } from "./items/ChipPile";
import { ItemFlights } from "./items/ItemFlights";
import { ItemKit } from "./items/ItemKit";
import { HALL_ANCHORS } from "./plan/furniture";

const STARTING_PILE = 110;

/** All that stands in the 3D scene. */
export class CasinoWorld {
  readonly lights: CasinoLights;
  readonly smoke = new SmokeParticles();
  readonly crewKit = new CrewKit();
  readonly club = new ClubRoom(this.crewKit);
  readonly itemKit = new ItemKit();
  readonly hall = new CasinoHall(this.itemKit);
  readonly shell = buildHallShell(this.itemKit.glowTex);
  readonly sparks = new SparkParticles(this.itemKit.glowTex);
  readonly pile = new ChipPile(HALL_ANCHORS.pile.x, HALL_ANCHORS.pile.z);
  readonly flights: ItemFlights;
  readonly crew: FloorCrew;
  readonly bartender = new HallBartender(this.crewKit);
  readonly #smokers = new Smokers(this.crewKit, this.smoke);
  readonly #stage: Stage;

  constructor(stage: Stage) {
    this.#stage = stage;
    this.lights = new CasinoLights(stage.scene);
    this.flights = new ItemFlights(stage.scene);
    this.crew = new FloorCrew(this.crewKit, this.hall.group);
    this.pile.set(STARTING_PILE);
    stage.own(this.itemKit);
    // What hangs under the hall's group moves and hides with it.
    this.hall.group.add(this.pile.mesh, this.shell.group, this.club.group, this.bartender.group);
    stage.scene.add(this.hall.night, this.hall.group, this.sparks.points, this.smoke.points);
  }

  /** After any change of the 3D picture's size. */
  resize(): void {
    // A view 900 high at a render scale of 2 gives the smoke a height of 1800.
    const { height, renderScale, uiScale } = this.#stage;
    this.smoke.setViewHeight(height * renderScale);
    this.sparks.setPixelScale(uiScale * renderScale);
    this.hall.setPixelScale(uiScale * renderScale);
  }

  setWalking(isWalking: boolean): void {
    this.lights.setWalking(isWalking);
    // Hidden, not removed, so a switch of modes rebuilds nothing. `#puff` reads this flag as well.
    this.club.group.visible = isWalking;
    this.shell.group.visible = isWalking;
    this.hall.overviewOnly.visible = !isWalking;
  }

  update(dt: number, time: number): void {
    // Runs before the hall's own update, so the crew gets the hop as it stood before that.
    this.crew.update(dt, this.hall.pelkoHop);
    this.hall.update(dt, time);
    this.bartender.update(dt, time);
    // Puffs come before the smoke's update, which then takes in those of this frame.
    this.#puff(time);
    this.smoke.update(dt);
    this.flights.update(dt);
    this.sparks.update(dt);
    this.pile.update(dt);
  }

  #puff(time: number): void {
    const { crew, club } = this;
    this.#smokers.glow(time);
    for (const member of crew.members) this.#smokers.puff(member, time);
    this.#smokers.puff(crew.pitBoss, time);
    // The smoke hangs in the scene itself, not in the club's group, so puffs from a hidden club
    // would still show.
    if (club.group.visible && club.inside.visible) for (const rat of club.rats) this.#smokers.puff(rat, time);
  }
}
