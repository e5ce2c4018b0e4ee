/*
 * Exercises the talk code without a rendered scene: a talk's typing and menus, the personas'
 * coverage of the crew, the timing of barks, and the camera position for a conversation. Time is
 * moved by hand, through update or a fake clock, so the expected seconds and character counts are
 * exact. The helpers listen and floor carry the shared setup, and each test builds its own session
 * or floor, so no state passes between tests.
 */
import { Vector3 } from "three";
import { describe, expect, it, vi } from "vitest";
import { CREW_ROSTER } from "../crew/crewRoster";
import type { Say } from "../FloorBubbles";
import { CLUB_STAGE } from "../plan/clubLayout";
import { HALL_TRACKS, musicCredit, type Track } from "../sound/tracks";
import { Barks } from "./Barks";
import { Conversation } from "./Conversation";
import { CLUB_PERSONAS } from "./clubPersonas";
import { PERSONA_BY_ID } from "./crewPersonas";
import type { DialoguePersona } from "./DialoguePersona";
import { DRUNK_LINES } from "./reactionLines";
import { TalkSession } from "./TalkSession";

const PERSONA: DialoguePersona = {
  id: "test",
  name: "Test",
  title: "",
  greet: ["Good evening to you."],
  bye: ["Bye."],
  barks: [],
  topics: [
    { ask: "Plain?", say: ["One.", "Two."] },
    { ask: "Deep?", say: ["Very."], next: [{ ask: "How deep?", say: ["That deep."] }] },
  ],
};

/** Presses on until the menu is back or the talk is over. */
function listen(talk: TalkSession): string[] {
  const lines: string[] = [];
  // The first press on a half-typed line merely completes it, so a line is recorded when typing
  // has ended. Recording at every press would list it twice.
  while (talk.mode === "say" && !talk.closed) {
    if (!talk.typing) lines.push(talk.line);
    talk.advance();
  }
  return lines;
}

describe("a talk", () => {
  it("types its line, shows it whole on the first press, and moves on at the second", () => {
    const talk = new TalkSession(PERSONA);
    talk.update(0.25);
    // A choice made while the greeting is still being typed must change nothing: 13 of its 20
    // characters stay shown, and the next press reveals the rest.
    talk.choose(0);
    expect(talk).toMatchObject({ shown: 13, typing: true });
    talk.advance();
    expect(talk).toMatchObject({ mode: "say", shown: 20, typing: false });
    talk.advance();
    expect(talk.mode).toBe("choose");
  });

  it("offers follow-ups once, marks what was asked, and closes after the goodbye", () => {
    const talk = new TalkSession(PERSONA);
    const menu = () => talk.options.map(({ text, asked }) => (asked ? `(${text})` : text));
    const ask = (index: number) => {
      talk.choose(index);
      return listen(talk);
    };
    // Gets past the greeting, since choices count once the menu is open.
    listen(talk);
    // The menu holds two topics and the goodbye, indexes 0 to 2, so 3 and -1 must be ignored and
    // yield no lines.
    expect([...ask(3), ...ask(-1)]).toEqual([]);
    expect([ask(1), menu()]).toEqual([["Very."], ["How deep?", "Goodbye."]]);
    expect([ask(0), menu()]).toEqual([["That deep."], ["Plain?", "(Deep?)", "Goodbye."]]);
    // Pressing on with the menu open picks "Plain?", the first option.
    talk.advance();
    expect(listen(talk)).toEqual(["One.", "Two."]);
    expect([ask(2), talk.closed]).toEqual([["Bye."], true]);
  });
});

describe("the personas", () => {
  it("leave nobody of the crew speechless", () => {
    // Arrays are compared in order, so the personas must follow the roster's sequence with the
    // captain last.
    expect([...PERSONA_BY_ID.keys()]).toEqual([...CREW_ROSTER.map(({ name }) => name), "captain"]);
  });

  it("name the composer whom the music credits", () => {
    // Cuts away everything through the closing quote and everything from the opening bracket, so
    // “Title” Name (note) becomes Name.
    const composer = musicCredit(HALL_TRACKS[0] as Track).replace(/.*” | \(.*/g, "");
    expect(CLUB_PERSONAS.dj.topics[1].say[0]).toContain(composer);
  });
});

describe("barks", () => {
  const person = (name: string, role: string, x: number, z = 0) => ({ name, role, x, z, headWorld: vi.fn() });

  function floor(refused = "") {
    const clock = { time: 0 };
    const heard: { who: string; text: string; at: number }[] = [];
    // Mimics a speaker that may refuse: false for the captain or the refused name. Otherwise the
    // line is recorded, and push returns the new length, which is above 0, so the result is true.
    const say: Say = (who, text) =>
      who !== "captain" && who.name !== refused && heard.push({ who: who.name, text, at: clock.time }) > 0;
    const people = {
      crew: [
        person("Max", "agent", 1),
        person("Rex", "risk", 5),
        person("Ada", "researcher", 2),
        person("Bo", "smith", 4),
      ],
      club: { rats: [person("Knuckles", "bouncer", 0, 11)], barkLines: () => [] },
    };
    return { clock, heard, barks: new Barks(people, clock, say, () => 0) };
  }

  it("come from the crew in earshot, in turn and with pauses", () => {
    const { clock, heard, barks } = floor();
    // One call per second from 0 to 32. Ada at distance 2 and Bo at 4 take turns 7 seconds apart,
    // and Ada is heard again at 30. Max, the agent at 1, and Rex at 5 are expected to stay silent.
    for (; clock.time <= 32; clock.time++) barks.overhear({ x: 0, z: 0 }, 0);
    expect(heard.map(({ who, at }) => `${who} ${at}`)).toEqual(["Ada 0", "Bo 7", "Ada 30"]);
  });

  it("pass over someone who is already speaking, and notice a drunk", () => {
    const { heard, barks } = floor("Ada");
    // A single call has to move on from Ada, who refuses, to Bo.
    barks.overhear({ x: 0, z: 0 }, 0.6);
    expect(heard).toMatchObject([{ who: "Bo", text: DRUNK_LINES[0] }]);
  });

  it("warn off whoever stands on the stage, but not who jumps beside it", () => {
    const { clock, heard, barks } = floor();
    // Seconds 0 and 1 are airborne, so the first warning falls on 2 and the next on 8, though hop
    // stays 0.6 throughout.
    for (; clock.time < 10; clock.time++)
      barks.guardStage({ ...CLUB_STAGE, hop: 0.6, airborne: clock.time < 2 });
    expect(heard.map(({ who, at }) => `${who} ${at}`)).toEqual(["Knuckles 2", "Knuckles 8"]);
  });
});

// The numbers are the x of partner, walker and expected eye. At 9 and 9.4 the two are too close,
// so the eye backs off to 10. At 13.3 the same metre would give 14.3, but the eye stops at 13.7.
// Two metres apart, it stays with the walker.
it.each([
  ["a metre back from a partner who is nearer", 9, 9.4, 10],
  ["no farther than the wall behind the walker", 13.3, 13.7, 13.7],
  ["where the walker stands", 9, 11, 11],
])("a talk is seen from %s", (_place, partnerX, walkerX, eyeX) => {
  const partner = { x: partnerX, z: 8, figure: null, persona: PERSONA, color: "" };
  const { eye } = new Conversation(partner, { x: walkerX, z: 8 }, new Vector3(walkerX, 1.55, 8)).shot;
  expect(eye).toMatchObject({ x: expect.closeTo(eyeX), y: 1.55, z: 8 });
});
