/*
 * Declares the weather questions as data: readings decided within minutes, daily temperature
 * races, and storm and rain questions over two weeks. The builders turn each entry into a pattern
 * whose draw fills the words in braces and sets chances and volumes.
 */
import type { QuestionPattern } from "../questionPattern";
import { askPlainly, askWhoWins, quick } from "./plainQuestions";

/**
 * The temperature race takes its city by slot: slots 0 to 6 give Chicago to Seoul, one each. With
 * fewer cities than the race's count, two open events would share one. The other patterns pick at
 * random.
 */
const words = {
  city: ["Chicago", "Denver", "Miami", "Seattle", "London", "Oslo", "Seoul", "Sydney", "Lisbon", "Toronto"],
  region: ["the Gulf Coast", "the North Atlantic", "the Bay of Bengal", "the Western Pacific"],
  size: ["1.0", "2.0", "3.5"],
};

const common = { category: "climate", topic: "weather", words } as const;

export const climateQuestions: QuestionPattern[] = [
  askPlainly({
    ...common,
    id: 40,
    ...quick,
    code: "GUST",
    questions: [
      "Will the next gust at {city} airport top 20 knots?",
      "Does the next {city} reading show rain?",
      "Will the next {city} reading be warmer than the last?",
    ],
    volumeUsd: [20_000, 60_000],
  }),
  askWhoWins({
    ...common,
    id: 41,
    count: 7,
    lifetimeMin: 1440,
    lateness: 2.5,
    code: "TEMP",
    title: "Highest temperature in {city} on {day}",
    question: "{event}: {name}?",
    runners: ["colder than forecast", "within 1° of forecast", "2-3° above forecast", "4° or more above"],
    volumeUsd: [15_000, 140_000],
  }),
  askPlainly({
    ...common,
    id: 42,
    count: 5,
    lifetimeMin: 14 * 1440,
    lateness: 1.5,
    code: "STORM",
    questions: [
      "Will a named storm form over {region} by {day}?",
      "Will {city} see more than {size} inches of rain by {day}?",
    ],
    volumeUsd: [20_000, 300_000],
  }),
];
