import type { QuestionPattern } from "../questionPattern";
import { askPlainly, askWhoWins } from "./plainQuestions";

const films = [
  "The Salt Harbour",
  "Paper Lanterns",
  "Nine Quiet Rooms",
  "Orbit of Ash",
  "The Clockmaker's Winter",
  "Low Tide, High Street",
];

const words = {
  film: films.map((film) => `“${film}”`),
  show: ["Kitchen Duel", "Voices of the North", "The Last Lighthouse", "Dance Floor Nine"],
  team: ["the red team", "the blue team", "the newcomers", "last year's winners"],
  amount: ["$20M", "$40M", "$65M"],
};

const category = "entertainment";
const topic = "culture";

export const entertainmentQuestions: QuestionPattern[] = [
  askPlainly({
    id: 50,
    category,
    topic,
    count: 6,
    lifetimeMin: 8,
    lateness: 8,
    code: "SHOW",
    questions: ["{show}: does the live vote go to {team}?", "{show}: will {team} survive this round?"],
    words,
    volumeUsd: [20_000, 70_000],
  }),
  askPlainly({
    id: 51,
    category,
    topic,
    count: 9,
    lifetimeMin: 5 * 1440,
    lateness: 1.8,
    code: "FILM",
    questions: [
      "Will {film} open above {amount}?",
      "Will {film} top the box office on {day}?",
      "Will {show} be the most watched show of the week of {day}?",
    ],
    words,
    volumeUsd: [15_000, 260_000],
  }),
  askWhoWins({
    id: 52,
    category,
    topic,
    count: 2,
    lifetimeMin: 26 * 1440,
    lateness: 1.4,
    code: "AWARD",
    title: "Aurora Awards in {month}: best picture",
    question: "Will “{name}” win best picture at the Aurora Awards?",
    runners: films,
    words,
    volumeUsd: [40_000, 520_000],
  }),
];
