/*
 * Wires the casino floor's self-running parts together and drives them frame by frame. The guests'
 * play is built first because the agents are handed it, and the director comes last because it
 * asks the agents for an avatar. Snapshots go to the director and then to the agents' roster;
 * frames go to the director, then the guests, and finally the crew, who are told where the user's
 * eye is. The guests reach the save, the hall and the sounds through a small host object built
 * from the scene's parts.
 */
import type { SessionHud } from "../kit/hud/SessionHud";
import type { ViewSnapshot } from "../kit/liveView";
import { defaultRng } from "../kit/random";
import type { SceneClock } from "../kit/SceneClock";
import { FloorAgents } from "./agents/FloorAgents";
import type { GuestPlayHost } from "./agents/Guest";
import { GuestPlay } from "./agents/GuestPlay";
import type { CasinoWorld } from "./CasinoWorld";
import type { FloorCrew } from "./crew/FloorCrew";
import { ActivityDirector } from "./director/ActivityDirector";
import type { FloorBubbles } from "./FloorBubbles";
import type { PlayState } from "./PlayState";
import type { SpotKind } from "./plan/playSpots";
import type { RoomHeat } from "./RoomHeat";
import type { CasinoSound } from "./sound/CasinoSound";
import type { WalkMode } from "./walk/WalkMode";

interface SceneParts {
  clock: SceneClock;
  world: CasinoWorld;
  walk: WalkMode;
  play: PlayState;
  speech: FloorBubbles;
  rooms: RoomHeat;
  hud: SessionHud;
  sound: CasinoSound;
}

/**
 * Metres. All three stools at the roulette are this near to the eye of whoever plays there, and the crew's aisle runs
 * between the bettors and the sportsbook's windows; dealers and tellers stand farther away.
 */
const IN_THE_WAY: Readonly<Record<SpotKind | "onFoot", number>> = {
  onFoot: 0.6,
  roulette: 1.3,
  blackjack: 1.3,
  slots: 1.3,
  cashier: 1.3,
  bar: 1.3,
  sportsbook: 2.2,
};

/** All that goes on without the user: the crew's errands, and the agents' visits and games. */
export class FloorActivity {
  readonly director: ActivityDirector;
  readonly agents: FloorAgents;
  readonly guests: GuestPlay;
  readonly #walk: WalkMode;
  readonly #crew: FloorCrew;

  constructor(parts: SceneParts) {
    const { clock, world, speech, rooms, hud } = parts;
    const { hall, crew, sparks } = world;
    this.#walk = parts.walk;
    this.#crew = crew;
    this.guests = new GuestPlay(guestPlayHost(parts));
    this.agents = new FloorAgents({ clock, crew, sparks, speech, guests: this.guests });
    this.director = new ActivityDirector({
      floor: hall,
      kit: world.itemKit,
      flights: world.flights,
      sparks,
      pile: world.pile,
      crew: crew.members,
      root: hall.group,
      say: speech.say,
      // Wrapped so that the HUD stays its receiver; the other callbacks given here bare are arrow
      // fields, which keep their own.
      log: (text, tone) => hud.log(text, tone),
      activity: rooms.heat,
      agent: this.agents.agentAboard,
    });
  }

  ingest(snapshot: ViewSnapshot): void {
    this.director.ingest(snapshot);
    this.agents.roster(snapshot);
  }

  update(dt: number): void {
    this.director.update(dt);
    this.guests.update(dt);
    const { isWalking, seating, talk, eyes } = this.#walk;
    // Null outside walk mode and during a talk, so the crew then gets no eye to clear the view
    // from.
    const eye = isWalking && !talk ? eyes.camera.position : null;
    this.#crew.clearViewFrom(eye, IN_THE_WAY[seating.seat?.spot.kind ?? "onFoot"]);
  }
}

function guestPlayHost({ clock, world, walk, play, speech, sound }: SceneParts): GuestPlayHost {
  return {
    save: play.save,
    rng: defaultRng,
    floor: world.hall,
    say: speech.say,
    persist: play.persist,
    shoe: play.shoe,
    // Time and seat are functions because both change after this object is built; a copied value
    // would go stale.
    time: () => clock.time,
    dealerDeals: (table) => world.crew.dealerDeals(table),
    userSpot: () => walk.seating.seat?.spot ?? null,
    sfx(kind, at, seconds) {
      // Agents play on when the user isn't walking the floor, but their games make no sound then.
      if (!walk.isWalking) return;
      if (kind === "bell") sound.bells(false, at);
      else sound[kind](seconds, at);
    },
  };
}
