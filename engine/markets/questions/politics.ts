import type { QuestionPattern } from "../questionPattern";
import { askPlainly, askWhoWins } from "./plainQuestions";

const words = {
  bill: [
    "Rural Broadband Act",
    "Clean Harbours Bill",
    "Housing Supply Act",
    "Open Records Bill",
    "Rail Renewal Act",
    "Small Farms Relief Bill",
    "Grid Security Act",
    "School Meals Bill",
  ],
  chamber: ["Senate", "lower house", "upper chamber", "State Assembly"],
  place: ["Veldmark", "Norland", "Costa Verdana", "Orrinia", "the Skarvik Isles"],
  paper: ["budget", "coalition deal", "transport levy", "electoral reform"],
};

const category = "politics";
const topic = "politics";

export const politicsQuestions: QuestionPattern[] = [
  askPlainly({
    id: 20,
    category,
    topic,
    count: 6,
    lifetimeMin: 8,
    lateness: 8,
    code: "VOTE",
    questions: [
      "Roll call: does the {bill} pass the {chamber}?",
      "Will the {chamber} adjourn before voting on the {bill}?",
      "Will the {bill} win more than 60% of the votes?",
    ],
    words,
    volumeUsd: [20_000, 70_000],
  }),
  askPlainly({
    id: 21,
    category,
    topic,
    count: 10,
    lifetimeMin: 9 * 1440,
    lateness: 1.5,
    code: "BILL",
    questions: [
      "Will the {bill} pass the {chamber} by {day}?",
      "Will {place} approve the {paper} by {day}?",
      "Will the {chamber} hold a hearing on the {bill} before {day}?",
    ],
    words,
    volumeUsd: [30_000, 900_000],
  }),
  askWhoWins({
    id: 22,
    category,
    topic,
    count: 3,
    lifetimeMin: 30 * 1440,
    lateness: 1.3,
    code: "ELECT",
    title: "{place} general election",
    question: "Will the {name} win the most seats in the {event}?",
    runners: ["Harbour Party", "Civic Union", "Green Alliance", "National List"],
    words,
    volumeUsd: [60_000, 1_800_000],
  }),
];
