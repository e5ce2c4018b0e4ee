/*
 * Walks all pages against engines that refuse, by error or record.
 */
import { testEveryPage } from "./testEveryPage";

testEveryPage(
  ["answers errors", { error: "The exchange is closed." }],
  ["refuses with a record", { reply: { ok: false, message: { code: 7 } } }],
);
