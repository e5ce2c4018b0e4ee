/*
 * Checks who may speak on the floor and for how long, by driving the bubbles with hand-fed seconds
 * and comparing the texts left, oldest first.
 */
import { expect, it } from "vitest";
import { FLOOR_MAX_BUBBLES, FloorBubbles, type Speaker } from "./FloorBubbles";

/**
 * Each call makes a new object, and speakers are compared by identity, so two with the same name
 * still count as two.
 */
const speaker = (name: string): Speaker => ({ name, headWorld: (into) => into });
const textsOf = ({ bubbles }: FloorBubbles) => bubbles.map(({ text }) => text).join(" ");

it("keeps one line a speaker until it has been read, unless the next is forced", () => {
  const speech = new FloorBubbles();
  const voiced: string[] = [];
  speech.onSay = (_, text) => voiced.push(text);
  expect(speech.say("captain", "first", "neutral")).toBe(true);
  expect(speech.say("captain", "refused", "neutral")).toBe(false);
  speech.say("captain", "big", "gold", { force: true, big: true });
  speech.say(speaker("Ann"), "plain", "neutral");
  expect(voiced).toEqual(["first", "big", "plain"]);

  const textsAfter = (seconds: number) => {
    speech.update(seconds);
    return textsOf(speech);
  };
  // The steps add up to 2.6, 2.8 and 3.3 seconds: the plain line ends at 2.7 and the big one at
  // 3.2.
  expect([2.6, 0.2, 0.5].map(textsAfter)).toEqual(["big plain", "big", ""]);
});

it("refuses a line on a full floor; a forced one replaces its speaker's own, or else the oldest", () => {
  const speech = new FloorBubbles();
  for (let index = 1; index < FLOOR_MAX_BUBBLES; index++) speech.say(speaker(""), `${index}`, "neutral");
  speech.say("captain", "7", "neutral");
  expect(speech.say(speaker(""), "refused", "neutral")).toBe(false);
  speech.say("captain", "again", "neutral", { force: true });
  expect(textsOf(speech)).toBe("1 2 3 4 5 6 again");
  // This speaker has no bubble to replace, so the oldest, "1", goes.
  speech.say(speaker(""), "8", "neutral", { force: true });
  expect(textsOf(speech)).toBe("2 3 4 5 6 again 8");
});
