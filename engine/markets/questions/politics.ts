/*
 * Declares the politics questions: roll calls decided within minutes, bills over nine days and
 * elections over thirty. The first two fill their braces at random, while an election takes its
 * place by slot and gives each party a leg.
 */
import type { QuestionPattern } from "../questionPattern";
import { askPlainly, askWhoWins, quick } from "./plainQuestions";

/**
 * Slots 0 to 2 give the elections Veldmark, Norland and Costa Verdana; a count above the five
 * places would repeat one. Bills and chambers carry no article because the questions supply it,
 * but "the Skarvik Isles" brings its own.
 */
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

const common = { category: "politics", topic: "politics", words } as const;

/**
 * In a race {event} stands for the filled title: "Will the Civic Union win the most seats in the
 * Norland general election?"
 */
export const politicsQuestions: QuestionPattern[] = [
  askPlainly({
    ...common,
    id: 20,
    ...quick,
    code: "VOTE",
    questions: [
      "Roll call: does the {bill} pass the {chamber}?",
      "Will the {chamber} adjourn before voting on the {bill}?",
      "Will the {bill} win more than 60% of the votes?",
    ],
    volumeUsd: [20_000, 70_000],
  }),
  askPlainly({
    ...common,
    id: 21,
    count: 10,
    lifetimeMin: 9 * 1440,
    lateness: 1.5,
    code: "BILL",
    questions: [
      "Will the {bill} pass the {chamber} by {day}?",
      "Will {place} approve the {paper} by {day}?",
      "Will the {chamber} hold a hearing on the {bill} before {day}?",
    ],
    volumeUsd: [30_000, 900_000],
  }),
  askWhoWins({
    ...common,
    id: 22,
    count: 3,
    lifetimeMin: 30 * 1440,
    lateness: 1.3,
    code: "ELECT",
    title: "{place} general election",
    question: "Will the {name} win the most seats in the {event}?",
    runners: ["Harbour Party", "Civic Union", "Green Alliance", "National List"],
    volumeUsd: [60_000, 1_800_000],
  }),
];
