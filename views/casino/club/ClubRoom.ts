import { Group, type Material, type Vector3 } from "three";
import type { CrewKit } from "../../kit/crew/CrewKit";
import { MeshBuilder } from "../../kit/meshes/MeshBuilder";
import { defaultRng, type Rng, randomBetween } from "../../kit/random";
import { CLUB_POLES } from "../plan/clubLayout";
import { CLUB_PATRON_BARKS, CLUBBER_BARKS } from "../talk/reactionLines";
import { LightShow } from "./LightShow";
import type { ClubCharacter } from "./people/ClubCharacter";
import { createCast } from "./people/cast";
import { DanceCrewMember } from "./people/DanceCrewMember";
import { crewSpot, danceBeat } from "./people/danceClock";
import { PoleDancer } from "./people/PoleDancer";
import { buildBar } from "./room/bar";
import { ClubDoor } from "./room/ClubDoor";
import { makeClubStyle } from "./room/clubMaterials";
import { buildDjBooth } from "./room/djBooth";
import { buildLounge } from "./room/lounge";
import { buildStage } from "./room/stage";
import { buildWalls } from "./room/walls";

const CREW_FURS = ["#8a8178", "#efe6da", "#5c524a"];
const PLATTER_SPEED = 3.5;
const CLAPPING = { share: 0.75, minSec: 1.4, maxSec: 2.2 };
/** The audience takes up to this much longer than the dancers to get over a fright. */
const LINGERING_FRIGHT_SEC = 0.8;

/** The club behind the hall's front wall, with its people and its light show. */
export class ClubRoom {
  /** For walk mode only. The door hangs here, so that the hall sees it while the interior is hidden. */
  readonly group = new Group();
  readonly inside = new Group();
  readonly rats: readonly ClubCharacter[];

  readonly #dancers: PoleDancer[];
  readonly #dancerPlaces: Vector3[];
  readonly #crew: DanceCrewMember[];
  readonly #lights: LightShow;
  readonly #platters: Group[];
  readonly #door: ClubDoor;
  readonly #rng: Rng;
  #lastMove = -1;

  constructor(kit: CrewKit, rng: Rng = defaultRng) {
    this.#rng = rng;
    const style = makeClubStyle();
    const room = new MeshBuilder(style, this.inside);
    for (const build of [buildWalls, buildStage, buildBar, buildLounge]) build(room);
    this.#platters = buildDjBooth(room);
    this.#lights = new LightShow(room);
    const pulsing = new Set<Material>(Object.values(room.mats.pulse));
    room.merge((material) => !pulsing.has(material));

    this.#door = new ClubDoor(new MeshBuilder(style, this.group));
    this.#dancers = CLUB_POLES.map((_, index) => new PoleDancer(kit, index));
    this.#dancerPlaces = this.#dancers.map(({ group }) => group.position);
    this.#crew = CREW_FURS.map((fur, member) => new DanceCrewMember(kit, member, fur));
    this.rats = createCast(kit);
    this.inside.add(...[...this.#dancers, ...this.#crew, ...this.rats].map(({ group }) => group));
    this.group.add(this.inside);
    this.group.visible = false;
  }

  setDoor(open: number): void {
    this.#door.set(open);
  }

  /** Returns whether the audience has just begun to applaud. */
  update(dt: number, time: number): boolean {
    const hasPoleFeat = this.#poleDance(dt, time);
    const hasCrewFinished = this.#crewDance(dt, time);
    const isApplause = hasPoleFeat || hasCrewFinished;
    // Counts, because `for … of` would box both times again for each of them.
    for (let index = 0; index < this.rats.length; index++) {
      const rat = this.rats[index] as ClubCharacter;
      if (isApplause && rat.seated && this.#rng() < CLAPPING.share)
        rat.applaud(randomBetween(CLAPPING.minSec, CLAPPING.maxSec, this.#rng));
      rat.update(dt, time, rat.seated ? nearest(this.#dancerPlaces, rat.group.position) : null);
    }
    this.#lights.update(dt, time, this.#dancerPlaces);
    for (const platter of this.#platters) platter.rotation.y = -PLATTER_SPEED * time;
    return isApplause;
  }

  spook(seconds: number): void {
    for (const dancer of [...this.#dancers, ...this.#crew]) dancer.spook(seconds);
    for (const rat of this.rats) rat.spook(seconds + LINGERING_FRIGHT_SEC * this.#rng());
  }

  /** The one who is nearest to that place along the counter. */
  bartenderAt(z: number): ClubCharacter | null {
    const bartenders = this.rats.filter(({ role }) => role === "bartender");
    return bartenders.sort((a, b) => Math.abs(a.z - z) - Math.abs(b.z - z))[0] ?? null;
  }

  barkLines({ persona, role }: ClubCharacter): readonly string[] {
    return persona?.barks ?? (role === "clubber" ? CLUBBER_BARKS : CLUB_PATRON_BARKS);
  }

  #poleDance(dt: number, time: number): boolean {
    let hasFeat = false;
    for (const dancer of this.#dancers) {
      const ended = dancer.update(dt, time);
      hasFeat ||= ended === "spin" || ended === "hook";
    }
    return hasFeat;
  }

  /** Returns whether the routine's last move has just ended. */
  #crewDance(dt: number, time: number): boolean {
    const now = danceBeat(time);
    for (const member of this.#crew) member.update(dt, time, crewSpot(member.index, now));
    const isNewMove = this.#lastMove >= 0 && now.index !== this.#lastMove;
    this.#lastMove = now.index;
    return isNewMove && danceBeat(time - 0.6).move === "dab";
  }
}

/** Of a list that isn't empty. Here `for … of` would box every distance. */
function nearest(places: readonly Vector3[], to: Vector3): Vector3 {
  let best = places[0] as Vector3;
  for (let index = 1; index < places.length; index++) {
    const place = places[index] as Vector3;
    if (place.distanceToSquared(to) < best.distanceToSquared(to)) best = place;
  }
  return best;
}
