import type { QuestionPattern } from "../questionPattern";
import { askPlainly, askWhoWins } from "./plainQuestions";

const words = {
  city: ["Chicago", "Denver", "Miami", "Seattle", "London", "Oslo", "Seoul", "Sydney", "Lisbon", "Toronto"],
  region: ["the Gulf Coast", "the North Atlantic", "the Bay of Bengal", "the Western Pacific"],
  size: ["1.0", "2.0", "3.5"],
};

const category = "climate";
const topic = "weather";

export const climateQuestions: QuestionPattern[] = [
  askPlainly({
    id: 40,
    category,
    topic,
    count: 6,
    lifetimeMin: 8,
    lateness: 8,
    code: "GUST",
    questions: [
      "Will the next gust at {city} airport top 20 knots?",
      "Does the next {city} reading show rain?",
      "Will the next {city} reading be warmer than the last?",
    ],
    words,
    volumeUsd: [20_000, 60_000],
  }),
  askWhoWins({
    id: 41,
    category,
    topic,
    count: 7,
    lifetimeMin: 1440,
    lateness: 2.5,
    code: "TEMP",
    title: "Highest temperature in {city} on {day}",
    question: "{event}: {name}?",
    runners: ["colder than forecast", "within 1° of forecast", "2-3° above forecast", "4° or more above"],
    words,
    volumeUsd: [15_000, 140_000],
  }),
  askPlainly({
    id: 42,
    category,
    topic,
    count: 5,
    lifetimeMin: 14 * 1440,
    lateness: 1.5,
    code: "STORM",
    questions: [
      "Will a named storm form over {region} by {day}?",
      "Will {city} see more than {size} inches of rain by {day}?",
    ],
    words,
    volumeUsd: [20_000, 300_000],
  }),
];
