/*
 * Declares the finance, economics and tech questions, which are all plain yes-or-no questions. On
 * each draw askPlainly picks one question, fills its braces from the shared words and draws a
 * chance and a volume within the entry's range.
 */
import type { QuestionPattern } from "../questionPattern";
import { askPlainly, quick } from "./plainQuestions";

/**
 * Each brace is filled by its own pick, so every figure must make sense with every level and every
 * company with every launch. A name used twice in one question could come out as two different
 * words.
 */
const words = {
  market: ["gold", "crude oil", "copper", "the euro", "the 10-year Treasury yield", "natural gas", "wheat"],
  stocks: [
    "US tech stocks",
    "European banks",
    "Japanese shares",
    "small caps",
    "airline stocks",
    "chipmakers",
  ],
  level: ["2.6%", "2.8%", "3.0%", "3.2%"],
  figure: ["inflation", "core inflation", "wage growth"],
  company: [
    "Halcyon Systems",
    "Brightwater Robotics",
    "Orrin Semiconductors",
    "Lumen Harbour",
    "Tessel Labs",
  ],
  launch: ["a foldable tablet", "an open-weight model", "a home robot", "a satellite phone", "its own chip"],
};

/**
 * The topic is left to the entries, since they fall under finance, economics or tech while sharing
 * the category.
 */
const common = { category: "economics", words } as const;

/**
 * Lifetimes are in minutes, so 22 * 1440 means 22 days. {month} is the month of the close: a data
 * question that opens on January 20 closes on February 11 and asks about February.
 */
export const economicsQuestions: QuestionPattern[] = [
  askPlainly({
    ...common,
    id: 30,
    topic: "finance",
    ...quick,
    code: "TICK",
    questions: [
      "Will {market} be higher in five minutes?",
      "Will {stocks} turn positive before the next bell?",
      "Does the Treasury auction clear above par?",
    ],
    volumeUsd: [25_000, 110_000],
  }),
  askPlainly({
    ...common,
    id: 31,
    topic: "finance",
    count: 8,
    lifetimeMin: 1440,
    lateness: 2,
    code: "CLOSE",
    questions: ["Will {stocks} close higher on {day}?", "Will {market} end {day} above its weekly average?"],
    volumeUsd: [30_000, 420_000],
  }),
  askPlainly({
    ...common,
    id: 32,
    topic: "economics",
    count: 7,
    lifetimeMin: 22 * 1440,
    lateness: 1.5,
    code: "DATA",
    questions: [
      "Will {month} {figure} come in above {level}?",
      "Will the central bank cut rates in {month}?",
      "Will unemployment rise in the {month} report?",
    ],
    volumeUsd: [80_000, 2_400_000],
  }),
  askPlainly({
    ...common,
    id: 33,
    topic: "tech",
    count: 7,
    lifetimeMin: 12 * 1440,
    lateness: 1.5,
    code: "TECH",
    questions: ["Will {company} announce {launch} by {day}?", "Will {company} report record sales by {day}?"],
    volumeUsd: [20_000, 500_000],
  }),
];
