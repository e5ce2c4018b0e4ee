import { describe, expect, test, vi } from "vitest";
import { CasinoSound } from "./CasinoSound";
import { type ListenerState, roomMusicMix } from "./roomMusicMix";
import { type FakeContext, type FakePlayer, stubAudio } from "./testing/fakeAudio";

vi.mock("./tracks", async (original) => ({
  ...(await original<typeof import("./tracks")>()),
  trackUrl: ({ file }: { file: string }) => file,
}));

const STEP_SEC = 1 / 60;
const SOUND_KEY = "tavrek.hub.sound";
const IN_HALL: ListenerState = { walking: true, inClub: false, doorDist: 20, doorOpen: 0, black: 0 };
const IN_CLUB = { inClub: true };

/** Both rooms begin with their last track. */
function startSound() {
  const { contexts } = stubAudio();
  const sound = new CasinoSound(() => 0.99);
  const titles: string[] = [];
  sound.onTrack = ({ title }) => titles.push(title);
  sound.start();
  const context = contexts[0] as FakeContext;
  const [hall, club] = context.players as [FakePlayer, FakePlayer];
  function listen(seconds: number, place: Partial<ListenerState> = {}): void {
    for (let time = 0; time < seconds; time += STEP_SEC)
      sound.update(STEP_SEC, roomMusicMix({ ...IN_HALL, ...place }));
  }
  const clubGain = () => club.source?.next?.next?.next?.gain.target;
  return { sound, context, hall, club, titles, listen, clubGain };
}

// biome-ignore format: a table
test.each<[string, Partial<ListenerState>, number[]]>([
  ["the overview", { walking: false, doorDist: 1 }, [0.2, 18000, 0, 18000]],
  ["the hall, far from the door", { doorDist: 9 }, [0.32, 18000, 0, 420]],
  ["the hall, near the shut door", { doorDist: 4.5 }, [0.32, 18000, 0.036, 420]],
  ["the club, door shut", IN_CLUB, [0.05, 450, 0.5, 18000]],
  ["the club, door more than open", { ...IN_CLUB, doorOpen: 2 }, [0.15, 2650, 0.5, 18000]],
  ["a blackout in the hall", { black: 1 }, [0.064, 600, 0, 420]],
  ["a blackout in the club", { ...IN_CLUB, black: 1 }, [0.01, 450, 0.1, 600]],
])("mixes the music for %s", (_, place, expected) => {
  const { hall, hallCut, club, clubCut } = roomMusicMix({ ...IN_HALL, ...place });
  expect([hall, hallCut, club, clubCut]).toEqual(expected.map((value) => expect.closeTo(value, 6)));
});

test("begins with the first click, when the autoplay rules refused it before", () => {
  const { context, listen } = startSound();
  const userActivation = { hasBeenActive: false };
  vi.stubGlobal("navigator", { userActivation });
  context.state = "suspended";
  listen(1);
  expect(context.state).toBe("suspended");
  userActivation.hasBeenActive = true;
  listen(STEP_SEC);
  expect(context.state).toBe("running");
});

describe("the sound switch", () => {
  test("makes no audio context while it is off, and is remembered", () => {
    const { contexts, storage } = stubAudio();
    storage.set(SOUND_KEY, "off");
    const sound = new CasinoSound();
    sound.start();
    sound.gunshot();
    expect(contexts).toEqual([]);

    sound.setMuted(false);
    sound.update(STEP_SEC, roomMusicMix(IN_HALL));
    expect(contexts).toMatchObject([{ state: "running", players: [{ paused: false }, { paused: true }] }]);
    expect(new CasinoSound().muted).toBe(false);

    sound.setMuted(true);
    sound.update(STEP_SEC, roomMusicMix(IN_HALL));
    sound.gunshot();
    expect(contexts).toMatchObject([
      { state: "suspended", sources: [], players: [{ paused: true }, { paused: true }] },
    ]);
    expect(storage.get(SOUND_KEY)).toBe("off");
  });

  test("leaves nothing of an effect to be heard once it is on again", () => {
    const { sound, context } = startSound();
    sound.slots(2.2);
    const [reel] = context.sources;
    const isHeard = () => {
      let node = reel;
      while (node?.next) node = node.next;
      return node === context.destination;
    };
    expect(isHeard()).toBe(true);
    sound.setMuted(true);
    sound.setMuted(false);
    expect(isHeard()).toBe(false);
  });

  test("wakes neither a stopped engine nor a disposed one", () => {
    const { sound, context, hall } = startSound();
    sound.stop();
    sound.setMuted(false);
    expect(context.state).toBe("suspended");

    sound.dispose();
    vi.stubGlobal("AudioContext", vi.fn());
    sound.start();
    expect(AudioContext).not.toHaveBeenCalled();
    expect([context.state, hall.src]).toEqual(["closed", ""]);
  });

  test("stays silent on a machine without audio", () => {
    stubAudio();
    vi.stubGlobal("AudioContext", undefined);
    const sound = new CasinoSound();
    expect(() => {
      sound.start();
      sound.update(STEP_SEC, roomMusicMix(IN_HALL));
      sound.recordScratch();
      sound.dispose();
    }).not.toThrow();
  });
});

describe("music", () => {
  test("plays round the list, and credits each track once, when it is heard clearly", () => {
    const { hall, club, titles, listen } = startSound();
    listen(1, { doorDist: 3 });
    expect(club.paused).toBe(false);
    hall.finish();
    expect(hall).toMatchObject({ src: "lobby-time", paused: false });
    listen(1, IN_CLUB);
    listen(1);
    expect(titles).toEqual(["Backbay Lounge", "Bass Walker", "Lobby Time"]);
  });

  test("a file that won't load is neither credited nor tried again", () => {
    const { hall, titles, listen } = startSound();
    hall.readyState = 0;
    listen(STEP_SEC);
    Object.assign(hall, { error: {}, paused: true });
    listen(1);
    expect(titles).toEqual([]);
    expect(hall.play).toHaveBeenCalledOnce();
  });

  test("the club grows louder on a slow walk to its door, and pauses 2 s after it is out of earshot", () => {
    const { club, listen, clubGain } = startSound();
    for (let doorDist = 10; doorDist > 4.5; doorDist -= 0.02) listen(STEP_SEC, { doorDist });
    expect(clubGain()).toBeCloseTo(0.036, 2);
    listen(1.9, { walking: false });
    expect(club.paused).toBe(false);
    listen(0.2, { walking: false });
    expect(club.paused).toBe(true);
  });

  test("a record scratch silences the club for 2.6 s without pausing it", () => {
    const { sound, club, listen, clubGain } = startSound();
    listen(1, IN_CLUB);
    sound.recordScratch();
    listen(2.5, IN_CLUB);
    expect([clubGain(), club.paused]).toEqual([0, false]);
    listen(0.2, IN_CLUB);
    expect(clubGain()).toBe(0.5);
  });
});

describe("effects", () => {
  test.each([
    { where: "4 m ahead", yaw: 0, at: { x: 1, z: -3 }, level: 0.5 * (1.8 / 4.2), pan: 0 },
    { where: "close on the right", yaw: 0, at: { x: 1.5, z: 1 }, level: 0.5, pan: 0.85 },
    { where: "on the left after a turn", yaw: Math.PI / 2, at: { x: 1, z: 2 }, level: 0.5, pan: -0.85 },
  ])("a card $where", ({ yaw, at, level, pan }) => {
    const { sound, context } = startSound();
    sound.setListener(1, 1, yaw);
    sound.card(at);
    const output = context.sources[0]?.next?.next?.next;
    expect(output?.gain.target).toBeCloseTo(level);
    expect(output?.next?.pan).toBeCloseTo(pan);
  });

  test("cost nothing out of earshot", () => {
    const { sound, context } = startSound();
    const nodeCount = context.nodes.length;
    sound.roulette(5.5, { x: 20, z: 0 });
    expect(context.nodes).toHaveLength(nodeCount);
  });

  test.each([
    [4, 3],
    [30, 6],
    [60, 10],
  ])("a text of %i letters is babbled in %i syllables", (letters, syllables) => {
    const { sound, context } = startSound();
    sound.voice("Pelko", "a".repeat(letters));
    expect(context.sources).toHaveLength(syllables);
  });

  test("one drag sounds at a time, and ends with the view", () => {
    const { sound, context } = startSound();
    const endless = () => context.sources.filter(({ isSounding }) => isSounding);
    sound.startDrag();
    sound.startDrag();
    sound.roulette(5.5);
    expect(endless()).toHaveLength(1);
    sound.stop();
    expect(endless()).toEqual([]);
  });
});
