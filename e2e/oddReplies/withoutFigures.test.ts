/*
 * Walks all pages against engines whose figures are null or absent.
 */
import { testEveryPage } from "./testEveryPage";

testEveryPage(
  ["sends null for every figure", { figures: "null" }],
  ["leaves out every figure", { figures: "absent" }],
);
