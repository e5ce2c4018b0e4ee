/*
 * Joins the patterns of the seven subjects into one read-only list, in a fixed order. A new
 * pattern needs an id that none of the seven lists uses yet.
 */
import type { QuestionPattern } from "../questionPattern";
import { climateQuestions } from "./climate";
import { cryptoQuestions } from "./crypto";
import { economicsQuestions } from "./economics";
import { entertainmentQuestions } from "./entertainment";
import { politicsQuestions } from "./politics";
import { sportsQuestions } from "./sports";
import { worldQuestions } from "./worldAffairs";

export const allQuestions: readonly QuestionPattern[] = [
  ...sportsQuestions,
  ...cryptoQuestions,
  ...politicsQuestions,
  ...economicsQuestions,
  ...climateQuestions,
  ...entertainmentQuestions,
  ...worldQuestions,
];
