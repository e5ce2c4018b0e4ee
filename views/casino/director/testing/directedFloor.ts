/*
 * Builds a test stage around an ActivityDirector: crew, flights, pile and items are real, while
 * the hall, the sparks and the activity calls are spies. Log lines and speech are collected in
 * arrays for a test to read. Time stands still until `run` is called, which moves the clock and
 * then updates the director, the crew and the flights frame by frame. `ingest` and `publish` feed
 * in snapshots and events between runs.
 */
import { Group, Vector3 } from "three";
import { vi } from "vitest";
import type { StagedEvent } from "../../../kit/beats/stagedEvents";
import { CrewKit } from "../../../kit/crew/CrewKit";
import type { ViewSnapshot } from "../../../kit/liveView";
import { seededRandom } from "../../../kit/random";
import { makeSnapshot } from "../../../kit/testing/fixtures";
import type { CrewWorker } from "../../crew/CrewWorker";
import { FloorCrew } from "../../crew/FloorCrew";
import type { SayOptions, Speaker } from "../../FloorBubbles";
import { ChipPile } from "../../items/ChipPile";
import { ItemFlights } from "../../items/ItemFlights";
import { ItemKit } from "../../items/ItemKit";
import { ActivityDirector } from "../ActivityDirector";
import type { DirectedHall, DirectorHost } from "../DirectorHost";

/**
 * Two minutes before a full hour in UTC, so a run of 120 seconds, or 2,400 frames, reaches the
 * turn of the hour.
 */
export const OPENED_AT_MS = Date.UTC(2026, 0, 5, 11, 58);
const FRAME_SEC = 0.05;

/** A director with the real crew and props in a hall that only records, primed with one snapshot. */
export function directedFloor(first: Partial<ViewSnapshot> = {}) {
  const crew = new FloorCrew(new CrewKit(), new Group());
  const flights = new ItemFlights(new Group());
  const pile = new ChipPile(0, 0);
  const floor = recordingHall();
  const feed: string[] = [];
  const said: { who: string; at: string | null; text: string; options?: SayOptions }[] = [];
  const avatar = crew.add({ role: "agent", name: "Avatar", home: "bridge.dock0", wander: [] });
  const host = {
    floor,
    flights,
    pile,
    kit: new ItemKit(),
    crew: crew.members,
    root: new Group(),
    sparks: { burst: vi.fn() },
    activity: vi.fn(),
    agent: vi.fn((): CrewWorker | null => avatar),
    // Only the text is kept; a test can't read the tone from the feed.
    log: (text: string) => feed.push(text),
    say: (who: Speaker, text: string, _tone: unknown, options?: SayOptions) => {
      // Notes where the speaker stands at that moment, as the member may have walked on by the
      // time a test looks. A speaker who isn't in the crew is recorded as the captain, with no
      // place.
      const member = crew.members.find((member) => member === who);
      said.push({ who: member?.role ?? "captain", at: member?.at ?? null, text, options });
      // Each line counts as accepted, so pauses that depend on a spoken line do start.
      return true;
    },
  } satisfies DirectorHost;

  let nowMs = OPENED_AT_MS;
  // The director reads the clock through a closure, so it sees each step that `run` makes. The
  // fixed seed repeats the same random choices from test to test.
  const director = new ActivityDirector(host, { now: () => nowMs, random: seededRandom(3) });
  const ingest = (fields: Partial<ViewSnapshot>) => director.ingest(makeSnapshot(fields));
  ingest(first);

  return {
    ...{ director, host, floor, feed, said, avatar, ingest },
    /** With an age, the event is a replayed one. */
    publish(ev: StagedEvent, ageMs = 0) {
      // A positive age both moves the event back in time and marks it as replayed; with 0 it is
      // live and happens now.
      director.activity({ seq: 0, at: nowMs - ageMs, ev }, ageMs > 0);
    },
    run(seconds: number) {
      // Time is rounded to whole frames: 1 second is 20 frames, and 0.02 seconds is none.
      for (let frame = 0; frame < Math.round(seconds / FRAME_SEC); frame++) {
        // The clock moves first, so the director sees the new time. The crew and the flights
        // follow, so work handed out in this frame can start in it.
        nowMs += FRAME_SEC * 1000;
        director.update(FRAME_SEC);
        crew.update(FRAME_SEC, 0);
        flights.update(FRAME_SEC);
      }
    },
  };
}

function recordingHall() {
  // The points run along x at height 1, and z tells the rows apart: 1 for the rail, 2 for the
  // shelf, 3 for the payout window.
  const slots = (count: number, z: number) => Array.from({ length: count }, (_, x) => new Vector3(x, 1, z));
  return {
    oddsPing: vi.fn(),
    ticketPrint: vi.fn(),
    dealSnap: vi.fn(),
    slideBet: vi.fn(),
    tellerHit: vi.fn(),
    payoutBlink: vi.fn(),
    cageDeposit: vi.fn(),
    setSpinning: vi.fn(),
    postBet: vi.fn(),
    setPracticeIdle: vi.fn(),
    startPractice: vi.fn(),
    finishPractice: vi.fn(),
    practiceRunning: false,
    dealSpot: new Vector3(),
    betChute: new Vector3(),
    tellerPos: new Vector3(0, 0, -20),
    payoutPos: new Vector3(),
    railSlots: slots(4, 1),
    shelfSlots: slots(3, 2),
    payoutSlots: slots(4, 3),
    alarm: 0,
    pelkoHop: 0,
  } satisfies DirectedHall;
}
