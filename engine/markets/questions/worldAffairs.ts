/*
 * Declares the questions about talks, treaties and space missions, each with a yes-or-no answer
 * built by askPlainly. The three patterns share one set of words, and each question uses just the
 * names it mentions.
 */
import type { QuestionPattern } from "../questionPattern";
import { askPlainly, quick } from "./plainQuestions";

/**
 * Countries stand without an article, because the same word has to fit "the Norland delegation"
 * and "Will Norland sign". Councils, treaties and missions rely on the article in the question.
 */
const words = {
  council: ["Security Panel", "Fisheries Council", "Trade Assembly", "Aviation Board"],
  country: ["Veldmark", "Norland", "Orrinia", "Costa Verdana", "Skarvik", "Tarnland"],
  treaty: ["fisheries treaty", "border accord", "energy pact", "visa agreement", "shipping truce"],
  mission: ["lunar lander", "weather satellite", "cargo capsule", "comet probe"],
};

const common = { category: "world", words } as const;

/**
 * {day} is the date of the close: a treaty question that opens on March 1 runs 16 days and asks
 * about March 17.
 */
export const worldQuestions: QuestionPattern[] = [
  askPlainly({
    ...common,
    id: 60,
    topic: "geopolitics",
    ...quick,
    code: "TALKS",
    questions: [
      "Does the {council} adopt the resolution in this session?",
      "Will the {country} delegation speak before the break?",
    ],
    volumeUsd: [20_000, 80_000],
  }),
  askPlainly({
    ...common,
    id: 61,
    topic: "geopolitics",
    count: 9,
    lifetimeMin: 16 * 1440,
    lateness: 1.5,
    code: "PACT",
    questions: [
      "Will {country} sign the {treaty} by {day}?",
      "Will {country} reopen its embassy in Norhaven by {day}?",
      "Will the {council} admit {country} by {day}?",
    ],
    volumeUsd: [30_000, 800_000],
  }),
  askPlainly({
    ...common,
    id: 62,
    topic: "other",
    count: 5,
    lifetimeMin: 7 * 1440,
    lateness: 2,
    code: "SPACE",
    questions: [
      "Will the {mission} launch on time by {day}?",
      "Will the {mission} reach its orbit by {day}?",
    ],
    volumeUsd: [10_000, 190_000],
  }),
];
