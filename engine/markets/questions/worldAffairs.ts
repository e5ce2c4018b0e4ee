import type { QuestionPattern } from "../questionPattern";
import { askPlainly } from "./plainQuestions";

const words = {
  council: ["Security Panel", "Fisheries Council", "Trade Assembly", "Aviation Board"],
  country: ["Veldmark", "Norland", "Orrinia", "Costa Verdana", "Skarvik", "Tarnland"],
  treaty: ["fisheries treaty", "border accord", "energy pact", "visa agreement", "shipping truce"],
  mission: ["lunar lander", "weather satellite", "cargo capsule", "comet probe"],
};

const category = "world";

export const worldQuestions: QuestionPattern[] = [
  askPlainly({
    id: 60,
    category,
    topic: "geopolitics",
    count: 6,
    lifetimeMin: 8,
    lateness: 8,
    code: "TALKS",
    questions: [
      "Does the {council} adopt the resolution in this session?",
      "Will the {country} delegation speak before the break?",
    ],
    words,
    volumeUsd: [20_000, 80_000],
  }),
  askPlainly({
    id: 61,
    category,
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
    words,
    volumeUsd: [30_000, 800_000],
  }),
  askPlainly({
    id: 62,
    category,
    topic: "other",
    count: 5,
    lifetimeMin: 7 * 1440,
    lateness: 2,
    code: "SPACE",
    questions: [
      "Will the {mission} launch on time by {day}?",
      "Will the {mission} reach its orbit by {day}?",
    ],
    words,
    volumeUsd: [10_000, 190_000],
  }),
];
