import type { RandomSource } from "../../world/randomSource";
import { draftSingle, type EventDraft, type EventSetting, type QuestionPattern } from "../questionPattern";
import { formatDay, formatMonth } from "./calendar";

/** Decided within minutes, so that something always happens. */
export const quick = { count: 6, lifetimeMin: 8, lateness: 8 };

type Words = Record<string, readonly string[]>;

interface WordedPattern extends Omit<QuestionPattern, "draw"> {
  code: string;
  /** Stand in for the words in braces; {day} and {month} are those of the close. */
  words: Words;
  volumeUsd: [low: number, high: number];
}

interface PlainQuestions extends WordedPattern {
  questions: readonly string[];
}

/** Events of one yes-or-no question. */
export function askPlainly({
  code,
  questions,
  words,
  volumeUsd,
  ...pattern
}: PlainQuestions): QuestionPattern {
  return {
    ...pattern,
    draw(event) {
      const { random } = event;
      const title = fillWords(random.pick(questions), words, event, (choices) => random.pick(choices));
      const chance = random.between(0.25, 0.75);
      return draftSingle(title, code, { chance, volume24hUsd: random.between(...volumeUsd) });
    },
  };
}

interface Race extends WordedPattern {
  title: string;
  /** {name} is the runner. */
  question: string;
  runners: readonly string[];
}

/** Events with one winner among several. */
export function askWhoWins({
  code,
  title,
  question,
  runners,
  words,
  volumeUsd,
  ...pattern
}: Race): QuestionPattern {
  return {
    ...pattern,
    draw(event): EventDraft {
      // By slot, so that no two open events ask about the same place.
      const eventTitle = fillWords(title, words, event, (choices) => choices[event.slot % choices.length]);
      const chances = drawChances(event.random, runners.length, [0.2, 2.4]);
      return {
        title: eventTitle,
        code,
        oneWinner: true,
        legs: runners.map((name, index) => ({
          title: question.replace("{name}", name).replace("{event}", eventTitle),
          code: codeOf(name),
          chance: chances[index] ?? 0,
          volume24hUsd: event.random.between(...volumeUsd),
        })),
      };
    },
  };
}

/** Chances of the runners of a race, as far apart as these strengths allow; they add up to 1. */
export function drawChances(random: RandomSource, count: number, strength: [low: number, high: number]) {
  const strengths = Array.from({ length: count }, () => random.between(...strength));
  const sum = strengths.reduce((total, each) => total + each, 0);
  return strengths.map((each) => each / sum);
}

function fillWords(
  text: string,
  words: Words,
  { closesAt }: EventSetting,
  choose: (choices: readonly string[]) => string | undefined,
): string {
  const dates: Words = { day: [formatDay(closesAt)], month: [formatMonth(closesAt)] };
  return text.replace(/\{(\w+)\}/g, (_, name: string) => choose(words[name] ?? dates[name] ?? []) ?? name);
}

function codeOf(name: string): string {
  return name
    .replace(/[^A-Za-z0-9]/g, "")
    .slice(0, 5)
    .toUpperCase();
}
