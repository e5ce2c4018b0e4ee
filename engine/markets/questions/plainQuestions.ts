import type { EventDraft, EventSetting, QuestionPattern } from "../questionPattern";
import { formatDay, formatMonth } from "./calendar";

type Words = Record<string, readonly string[]>;

interface PlainQuestions extends Omit<QuestionPattern, "draw"> {
  code: string;
  /** Words in braces are drawn from `words`; {day} and {month} are those of the close. */
  questions: readonly string[];
  words: Words;
  volumeUsd: [low: number, high: number];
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
      const title = fillWords(event.random.pick(questions), words, event, (choices) =>
        event.random.pick(choices),
      );
      return {
        title,
        code,
        legs: [
          {
            title,
            code: "",
            chance: event.random.between(0.25, 0.75),
            volume24hUsd: event.random.between(...volumeUsd),
          },
        ],
      };
    },
  };
}

interface Race extends Omit<QuestionPattern, "draw"> {
  code: string;
  title: string;
  /** {name} is the runner. */
  question: string;
  runners: readonly string[];
  words: Words;
  volumeUsd: [low: number, high: number];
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
      const strengths = runners.map(() => event.random.between(0.2, 2.4));
      const sum = strengths.reduce((total, strength) => total + strength, 0);
      return {
        title: eventTitle,
        code,
        oneWinner: true,
        legs: runners.map((name, index) => ({
          title: question.replace("{name}", name).replace("{event}", eventTitle),
          code: codeOf(name),
          chance: (strengths[index] ?? 1) / sum,
          volume24hUsd: event.random.between(...volumeUsd),
        })),
      };
    },
  };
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
