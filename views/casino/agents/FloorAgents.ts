import { DEFAULT_AGENT_ID, defaultAgent } from "#model/agents/agentRecord";
import { agentsOfConfigOrNull } from "#model/agents/agentsOfConfigOrNull";
import { agentSeat } from "#model/agents/seats/agentSeat";
import { type SeatRecord, seatLabel } from "#model/agents/seats/seatRecord";
import type { ViewSnapshot } from "../../kit/liveView";
import type { SparkParticles } from "../../kit/particles/SparkParticles";
import type { CrewWorker } from "../crew/CrewWorker";
import type { FloorCrew } from "../crew/FloorCrew";
import type { FloorBubbles } from "../FloorBubbles";
import { LOUNGE_DOCKS } from "../plan/floorGraph";
import type { GuestPlay } from "./GuestPlay";

export interface FloorAgent {
  who: SeatRecord;
  readonly avatar: CrewWorker;
  /** The scene time of its arrival or its latest tool call. */
  lastAt: number;
  /** It stands in for the built-in agent until a client turns up that drives it. */
  isPlaceholder: boolean;
}

interface FloorAgentsOptions {
  clock: { readonly time: number };
  crew: Pick<FloorCrew, "add" | "remove">;
  guests: Pick<GuestPlay, "add" | "rekey" | "remove">;
  speech: Pick<FloorBubbles, "silence">;
  sparks: Pick<SparkParticles, "burst">;
}

const FLOOR_MAX_AGENTS = 8;
/** Leaves room for clients from outside. */
const MAX_CONFIGURED_AGENTS = 6;
const TROUSER_BRIGHTNESS = 0.45;

/** Which of the user's agents, and of the AI clients from outside, have an avatar on the floor. */
export class FloorAgents {
  readonly aboard: FloorAgent[] = [];
  readonly #options: FloorAgentsOptions;

  constructor(options: FloorAgentsOptions) {
    this.#options = options;
  }

  /**
   * Brings the configured agents aboard while there is room: were they to push others off, each would bring the next
   * back to the lounge. Nobody leaves for being deleted or disabled.
   */
  roster({ config }: Pick<ViewSnapshot, "config">): void {
    const enabled = (agentsOfConfigOrNull(config) ?? []).filter((agent) => agent.enabled);
    const { name: defaultName } = defaultAgent();
    for (const agent of enabled.slice(0, MAX_CONFIGURED_AGENTS)) {
      if (this.aboard.length >= FLOOR_MAX_AGENTS) return;
      const name = agent.name || defaultName;
      const who = agentSeat({ ...agent, name });
      const isPlaceholder = agent.id === DEFAULT_AGENT_ID && name === defaultName;
      if (this.#find(who.id) || (isPlaceholder && this.aboard.some(({ who }) => isClient(who)))) continue;
      this.#admit(who, isPlaceholder);
    }
  }

  /** The seat's avatar. Null when the floor is full and everyone on it is busy. */
  readonly agentAboard = (who: SeatRecord): CrewWorker | null => {
    const agent = this.#find(who.id) ?? this.#takeOverPlaceholder(who) ?? this.#admit(who, false);
    if (agent) agent.lastAt = this.#options.clock.time;
    return agent?.avatar ?? null;
  };

  #find(id: string): FloorAgent | undefined {
    return this.aboard.find(({ who }) => who.id === id);
  }

  #takeOverPlaceholder(who: SeatRecord): FloorAgent | undefined {
    const agent = isClient(who) ? this.aboard.find(({ isPlaceholder }) => isPlaceholder) : undefined;
    if (!agent) return undefined;
    this.#options.guests.rekey(agent.who.id, who);
    agent.avatar.tag = tagOf(who);
    return Object.assign(agent, { who, isPlaceholder: false });
  }

  #admit(who: SeatRecord, isPlaceholder: boolean): FloorAgent | undefined {
    if (this.aboard.length >= FLOOR_MAX_AGENTS && !this.#makeRoom()) return undefined;
    const { clock, crew, guests, sparks } = this.#options;
    const avatar = crew.add(
      { role: "agent", name: who.name, home: this.#freeDock(), wander: [] },
      { suit: who.color, trim: darken(who.color) },
    );
    const agent = { who, avatar, lastAt: clock.time, isPlaceholder };
    avatar.tag = tagOf(who);
    this.aboard.push(agent);
    guests.add(avatar, who);
    sparks.burst(avatar.x, 1, avatar.z, who.color, 14, 1.6, 1.8);
    return agent;
  }

  #freeDock(): string {
    const free = LOUNGE_DOCKS.find((dock) => this.aboard.every(({ avatar }) => avatar.home !== dock));
    return free ?? (LOUNGE_DOCKS[this.aboard.length % LOUNGE_DOCKS.length] as string);
  }

  /** Of those who have nothing to do, the one who was needed longest ago leaves. */
  #makeRoom(): boolean {
    const [leaver] = this.aboard.filter(({ avatar }) => avatar.free).sort((a, b) => a.lastAt - b.lastAt);
    if (!leaver) return false;
    const { crew, guests, speech } = this.#options;
    this.aboard.splice(this.aboard.indexOf(leaver), 1);
    guests.remove(leaver.who.id);
    speech.silence(leaver.avatar);
    crew.remove(leaver.avatar);
    return true;
  }
}

function isClient({ id }: SeatRecord): boolean {
  return !id.startsWith("agent|");
}

function tagOf(who: SeatRecord): CrewWorker["tag"] {
  return { label: seatLabel(who), color: who.color };
}

/** Takes and returns "#" and six digits. */
function darken(color: string): string {
  return color.replace(/\w\w/g, (channel) =>
    Math.round(Number.parseInt(channel, 16) * TROUSER_BRIGHTNESS)
      .toString(16)
      .padStart(2, "0"),
  );
}
