/*
 * Walks all pages against engines that answer null or {}.
 */
import { testEveryPage } from "./testEveryPage";

testEveryPage(["answers null", { reply: null }], ["answers {}", { reply: {} }]);
