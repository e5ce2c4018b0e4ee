/*
 * Declares the show, film and award questions. The film titles serve twice: as words for the box
 * office questions and as the runners of the award race.
 */
import type { QuestionPattern } from "../questionPattern";
import { askPlainly, askWhoWins, quick } from "./plainQuestions";

/**
 * The award race makes one leg of each title and takes its code from the first five letters or
 * digits: "The Salt Harbour" gives THESA. Titles that begin alike would share a code.
 */
const films = [
  "The Salt Harbour",
  "Paper Lanterns",
  "Nine Quiet Rooms",
  "Orbit of Ash",
  "The Clockmaker's Winter",
  "Low Tide, High Street",
];

/**
 * Films get their quotation marks here because the box office questions have none around {film}.
 * The award question brings its own, so its runners stay bare.
 */
const words = {
  film: films.map((film) => `“${film}”`),
  show: ["Kitchen Duel", "Voices of the North", "The Last Lighthouse", "Dance Floor Nine"],
  team: ["the red team", "the blue team", "the newcomers", "last year's winners"],
  amount: ["$20M", "$40M", "$65M"],
};

const common = { category: "entertainment", topic: "culture", words } as const;

export const entertainmentQuestions: QuestionPattern[] = [
  askPlainly({
    ...common,
    id: 50,
    ...quick,
    code: "SHOW",
    questions: ["{show}: does the live vote go to {team}?", "{show}: will {team} survive this round?"],
    volumeUsd: [20_000, 70_000],
  }),
  askPlainly({
    ...common,
    id: 51,
    count: 9,
    lifetimeMin: 5 * 1440,
    lateness: 1.8,
    code: "FILM",
    questions: [
      "Will {film} open above {amount}?",
      "Will {film} top the box office on {day}?",
      "Will {show} be the most watched show of the week of {day}?",
    ],
    volumeUsd: [15_000, 260_000],
  }),
  askWhoWins({
    ...common,
    id: 52,
    count: 2,
    lifetimeMin: 26 * 1440,
    lateness: 1.4,
    code: "AWARD",
    title: "Aurora Awards in {month}: best picture",
    question: "Will “{name}” win best picture at the Aurora Awards?",
    runners: films,
    volumeUsd: [40_000, 520_000],
  }),
];
