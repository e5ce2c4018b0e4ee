/*
 * Plays the casino's agents on a floor without rendering, moved forward frame by frame under a
 * hand-driven clock. The first group covers who gets one of the eight places and who gives way,
 * the second what seated agents stake, win, say and leave to the user. Every floor comes from
 * `openFloor`, whose host, guest play and agents share one clock, one save and one stream of
 * draws. Tests steer an agent by queueing draws, let time pass with `run`, then read the chips,
 * the spoken lines and the mocked table calls.
 */
import { Group } from "three";
import { describe, expect, it, vi } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import { agentSeat } from "#model/agents/seats/agentSeat";
import type { SeatRecord } from "#model/agents/seats/seatRecord";
import type { AppConfig } from "#model/config/appConfig";
import { CrewKit } from "../../kit/crew/CrewKit";
import { seededRandom } from "../../kit/random";
import { work } from "../crew/crewSteps";
import { FloorCrew } from "../crew/FloorCrew";
import { Shoe } from "../games/blackjack/Shoe";
import { defaultCasinoSave } from "../games/testing/fakeCasino";
import type { PlaySpot } from "../plan/playSpots";
import { AgentStacks } from "./AgentStacks";
import { FloorAgents } from "./FloorAgents";
import type { GuestPlayHost } from "./Guest";
import { GuestPlay } from "./GuestPlay";

const FRAME_SEC = 0.05;
/** The first draws pick the game, and the seat among that game's. */
const GAME_DRAWS = { blackjack: 0, roulette: 0.5, slots: 0.9 };

/**
 * The seat's id comes out as `agent|a` for "a", which is the key its chips are saved under.
 */
const agent = (id: string) => agentSeat({ id, name: id });
/**
 * Puts the bare id back, so a client is "http" where an agent would be "agent|http".
 */
const client = (id: string): SeatRecord => ({ ...agent(id), id });

/**
 * Queued draws are used up before the seeded ones. The array is read in place, so a test that
 * keeps a reference can push more draws later.
 */
function openFloor(firstDraws: number[] = []) {
  const clock = { time: 0 };
  const crew = new FloorCrew(new CrewKit(), new Group());
  const random = seededRandom(5);
  const shoe = new Shoe(random);
  const said: string[] = [];
  const host = {
    save: defaultCasinoSave(),
    rng: () => firstDraws.shift() ?? random(),
    floor: {
      rouletteBusy: false,
      setBjCards: vi.fn(),
      spinRoulette: vi.fn(),
      pullLever: vi.fn(),
      spinSlot: vi.fn(),
      slotWin: vi.fn(),
    },
    // `push` returns the new length, so the line is stored and reported as spoken in one go.
    say: (_who: unknown, text: string) => said.push(text) > 0,
    time: () => clock.time,
    persist: vi.fn(),
    shoe: () => shoe,
    dealerDeals: vi.fn(),
    userSpot: vi.fn((): Pick<PlaySpot, "kind" | "table"> | null => null),
    sfx: vi.fn(),
  } satisfies GuestPlayHost;
  const guests = new GuestPlay(host);
  const agents = new FloorAgents({
    clock,
    crew,
    guests,
    speech: { silence: vi.fn() },
    sparks: { burst: vi.fn() },
  });
  // The clock moves before the guests, and the guests before the avatars, so both see the new
  // time. `isDone` is asked before each frame, so a run can end early, even with no frame at all.
  const run = (seconds: number, isDone = () => false) => {
    for (let frame = 0; frame < seconds / FRAME_SEC && !isDone(); frame++) {
      clock.time += FRAME_SEC;
      guests.update(FRAME_SEC);
      for (const { avatar } of agents.aboard) avatar.update(FRAME_SEC);
    }
  };
  const aboard = () => agents.aboard.map(({ who }) => who.id);
  return { host, crew, guests, agents, said, run, aboard };
}

function configWith(agents: object[]): { config: AppConfig } {
  return { config: { mcpAgents: agents.map((fields) => ({ ...defaultAgent(), ...fields })) } as AppConfig };
}

describe("the roster", () => {
  it("brings the first six enabled agents aboard, once", () => {
    const { agents, aboard } = openFloor();
    const ids = ["default", "aa", "bb", "cc", "dd", "ee", "ff", "gg"];
    // With "bb" disabled, the sixth enabled agent is "ff", and "gg" finds no place. The missing
    // config must do no harm, and the repeated snapshot must add nobody twice.
    const snapshot = configWith(ids.map((id) => ({ id, name: id, enabled: id !== "bb" })));
    for (const each of [{ config: null }, snapshot, snapshot]) agents.roster(each);
    expect(aboard()).toEqual(["default", "aa", "cc", "dd", "ee", "ff"].map((id) => `agent|${id}`));
  });

  // A client without chips inherits the 640 of the default agent; one with its own 70 keeps them.
  it.each([
    [{}, 640],
    [{ http: 70 }, 70],
  ])("hands the unnamed default agent's avatar to the first client (stacks: %j)", (stacks, chips) => {
    const { agents, guests, host, aboard } = openFloor();
    host.save.agents = { "agent|default": 640, ...stacks };
    agents.roster(configWith([{}]));
    const placeholder = agents.aboard[0]?.avatar;
    expect(agents.agentAboard(client("http"))).toBe(placeholder);
    // The same config again must not bring the default agent back beside the client that took its
    // avatar.
    agents.roster(configWith([{}]));
    expect([aboard(), guests.tagFor("http", "HTTP")]).toEqual([["http"], `HTTP · ${chips}`]);
  });

  it("gives a ninth agent the place of the free one that was needed longest ago, or none", () => {
    const { agents, guests, crew, aboard, run } = openFloor();
    // "a" gets work, "c" is held, and "b" is asked for again after a second, so "d" is the free
    // one that has waited longest.
    const [busy, , talking, leaver] = [..."abcdefgh"].map((id) => agents.agentAboard(agent(id)));
    run(1);
    agents.agentAboard(agent("b"));
    busy?.assign([work("type", 9)]);
    talking?.hold({ x: 0, z: 0 });
    agents.agentAboard(agent("i"));
    expect(aboard()).toEqual([..."abcefghi"].map((id) => `agent|${id}`));
    expect(guests.stacks().map(({ name }) => name)).toEqual([..."abcefghi"]);
    // The avatar that gives way must leave the crew and the scene too, not just the list.
    expect([crew.members.some((member) => member === leaver), leaver?.group.parent]).toEqual([false, null]);

    for (const { avatar } of agents.aboard) avatar.assign([work("type", 9)]);
    expect(agents.agentAboard(agent("j"))).toBeNull();
  });

  it("pushes nobody off a full floor for a configured agent that had to give way", () => {
    const { agents, run } = openFloor();
    const snapshot = configWith(["default", "aa", "bb"].map((id) => ({ id, name: id })));
    agents.roster(snapshot);
    run(1);
    // Three configured agents and six clients are nine for eight places.
    for (const id of "uvwxyz") agents.agentAboard(client(id));
    // Avatar ids are compared, since a swap would leave the head count unchanged.
    const avatars = () => agents.aboard.map(({ avatar }) => avatar.id);
    const before = avatars();
    agents.roster(snapshot);
    expect(avatars()).toEqual(before);
  });
});

describe("table play", () => {
  function seatedAt(game: keyof typeof GAME_DRAWS) {
    // The first draw picks the game and the 0 its first seat; later draws are the seeded ones.
    const floor = openFloor([GAME_DRAWS[game], 0]);
    floor.agents.agentAboard(agent("a"));
    return floor;
  }

  // A middling stack stakes a small part, 40 of 1000. Small and large stacks are held to 5 and
  // 100, and a stack of 3 goes in whole.
  it.each([
    [1000, 40],
    [60, 5],
    [10_000, 100],
    [3, 3],
  ])("stakes, of %i chips, %i", (chips, stake) => {
    const stacks = new AgentStacks({
      save: { ...defaultCasinoSave(), agents: { a: chips } },
      persist: vi.fn(),
    });
    expect(stacks.stake("a")).toBe(stake);
  });

  it("goes round all three games, with a stack that follows the results it calls", () => {
    const { guests, said, run, host } = seatedAt("blackjack");
    const games = new Set<string>();
    for (let round = 0; round < 80; round++) {
      // Each round starts again from 500 chips, so the difference afterwards is the result of that
      // round alone.
      host.save.agents["agent|a"] = 500;
      said.length = 0;
      const spins = host.floor.spinSlot.mock.calls.length;
      // Waits for the first sign of play, a changed stack or a spoken line, then gives the round
      // 4.9 s more to finish.
      run(60, () => guests.chips("agent|a") !== 500 || said.length > 0);
      run(4.9);
      // A loss at a slot machine often passes in silence.
      const [line = "🎰 −20"] = said;
      // The result is the last word of the line: "+1.4K" becomes 1400, "−20" with its typographic
      // minus −20, and "push" 0.
      const net = Number(line.split(" ").at(-1)?.replace("−", "-").replace("push", "0").replace("K", "e3"));
      // From 1000 up the line is rounded to hundreds, so a difference under 50 passes; below that
      // it must be under 0.5.
      expect(guests.chips("agent|a") - 500, line).toBeCloseTo(net, Math.abs(net) < 1000 ? 0 : -2);
      // Spreading splits by code point, so the emoji isn't cut in half.
      games.add([...line][0] ?? "");
      expect(host.floor.spinSlot.mock.calls.length - spins).toBe(line.startsWith("🎰") ? 1 : 0);
    }
    expect(games).toEqual(new Set(["🃏", "🎡", "🎰"]));
  });

  it("never seats two agents on one seat, and saves at most every five seconds", () => {
    const { agents, run, host } = openFloor();
    const avatars = [..."abcdefgh"].map((id) => agents.agentAboard(agent(id)));
    for (let check = 0; check < 30; check++) {
      run(10);
      expect(new Set(avatars.map((avatar) => avatar?.home)).size).toBe(8);
    }
    // 300 s at one save per five seconds allow 60 saves; more than 30 shows that saving does go
    // on.
    expect(host.persist.mock.calls.length).toBeGreaterThan(30);
    expect(host.persist.mock.calls.length).toBeLessThanOrEqual(60);
  });

  it("takes its cards off the felt, also when it has moved on to another game", () => {
    const { host, run } = seatedAt("blackjack");
    run(300, () => host.sfx.mock.calls.length > 0);
    // Reduces each call to whether the dealer has cards. Every deal must give one showing and one
    // clearing, so cards left lying would end the list on an unmatched true.
    const shown = host.floor.setBjCards.mock.calls.map(([, dealer]) => dealer.length > 0);
    expect(shown).toEqual(host.dealerDeals.mock.calls.flatMap(() => [true, false]));
  });

  it("fetches a new stack from the cage when it is out of chips", () => {
    const { agents, guests, host, said, run } = openFloor();
    // Set before the agent comes aboard, so that it arrives with a stack too small to play on.
    host.save.agents["agent|a"] = 9;
    const avatar = agents.agentAboard(agent("a"));
    run(60, () => guests.chips("agent|a") !== 9);
    expect(said).toEqual(["out of chips — to the cage", "chips from the cage: 1.0K"]);
    // It has walked to the cage when the chips arrive, but its home is still a seat elsewhere.
    expect(avatar?.z).toBeLessThan(-4);
    expect(avatar?.home).not.toMatch(/^vault/);
  });

  // At the user's blackjack table the agent plays on without touching the cards shown; at roulette
  // it neither spins nor reports a result.
  it.each([
    ["blackjack", true],
    ["roulette", false],
  ] as const)("leaves the user's %s alone", (kind, playsOn) => {
    const { host, said, run } = seatedAt(kind);
    host.userSpot.mockReturnValue({ kind, table: 0 });
    run(40);
    const { setBjCards, spinRoulette } = host.floor;
    for (const show of [setBjCards, spinRoulette]) expect(show).not.toHaveBeenCalled();
    expect(said.length > 0).toBe(playsOn);
  });

  it("gives up its slot machine to the user, and doesn't pick it while the user sits there", () => {
    const draws = [GAME_DRAWS.slots, 0];
    const { agents, host, run } = openFloor(draws);
    const first = agents.agentAboard(agent("a"));
    run(20);
    expect(first?.at).toBe("sl.0");
    host.userSpot.mockReturnValue({ kind: "slots", table: 0 });
    run(5);
    expect(first?.home).not.toBe("sl.0");

    // Queued only now, or the first agent could have used these draws for its own move. They ask
    // for the first slot machine, but the user has it, so the next one is taken.
    draws.push(GAME_DRAWS.slots, 0);
    const second = agents.agentAboard(agent("b"));
    run(0.05);
    expect(second?.home).toBe("sl.1");
  });

  it("bets once on the user's spin, and is paid when the ball lies", () => {
    const draws = [GAME_DRAWS.roulette, 0];
    const { agents, guests, host, said, run } = openFloor(draws);
    agents.agentAboard(agent("a"));
    host.userSpot.mockReturnValue({ kind: "roulette", table: 0 });
    // Time to reach the table; the user's presence keeps the agent from spinning on its own.
    run(30);
    // A straight bet on 17.
    draws.push(0, 17.5 / 37);
    guests.joinSpin(17, 5.5);
    // The second call for the same spin must not take another stake.
    guests.joinSpin(17, 5.5);
    run(5.5);
    // 40 of 1000 chips are staked and nothing is said yet. The win then returns 36 × 40 = 1440,
    // which makes 2400, a net gain of 1400.
    expect([guests.chips("agent|a"), said]).toEqual([960, []]);
    run(0.3);
    expect([guests.chips("agent|a"), said]).toEqual([2400, ["🎡 17 black · 17 pays 35:1 · +1.4K"]]);
  });
});
