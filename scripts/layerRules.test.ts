/*
 * Tables of literal paths and source text drive three checks on how the code is laid out: which
 * modules a file may import, which paths clash by case, and which selectors a page's stylesheet
 * may not hold. Only the number of findings is compared, so a changed message or shape of a
 * finding passes unnoticed.
 */
import { expect, test } from "vitest";
import { findCaseClashes, findStrayStyles, findWrongImports } from "./layerRules.mjs";

// A forbidden row must give exactly one finding. Dynamic imports count too, and the last row shows
// that quoted text after "from" inside a template string doesn't.
test.each([
  ["pages/app/Page.tsx", 'import { readFileSync } from "node:fs";', false],
  ["model/config/rule.ts", 'import type { ReactNode } from "react";', false],
  ["ui/kit/Card.tsx", 'import {\n  useApp,\n} from "#ui/shell/store/useApp";', false],
  ["ui/kit/Card.tsx", 'import { isRecord } from "../../model/values/isRecord";', false],
  ["host/main.ts", 'export { fakeHost } from "./testing/fakeHost";', false],
  ["pages/app/Page.tsx", 'const hub = () => import("#views/hub/AgentHub");', false],
  ["pages/pageTable.ts", 'const track = () => import("#views/race/RaceTrack");', false],
  ["pages/pageTable.ts", 'const hub = () => import("#views/hub/AgentHub");', true],
  ["pages/renderApp.tsx", 'import { createRoot } from "react-dom/client";\nimport "./page.css";', true],
  ["host/main.ts", 'import { join } from "node:path";\nconst text = `Taken from "elsewhere"`;', true],
])("%s with %j is allowed: %s", (file, source, isAllowed) => {
  expect(findWrongImports(file, source)).toHaveLength(isAllowed ? 0 : 1);
});

// Extensions matter: `.ts` clashes with `.tsx`, but `.css` doesn't, nor does the same name in
// another folder.
test.each([
  [["ui/engineChips.ts", "ui/EngineChips.tsx"], 1],
  [["ui/Cards", "ui/cards"], 1],
  [["ui/checklistStep.css", "ui/ChecklistStep.tsx", "ui/kit/checklistStep.ts"], 0],
])("%j holds %i names that differ only by case", (paths, count) => {
  expect(findCaseClashes(paths)).toHaveLength(count);
});

// Selectors are counted, not classes: `.card .hint` names two foreign classes yet counts once. A
// foreign class passes beside the page's own `.mine`.
test.each([
  [".card { gap: 0 }", 1],
  ["@media (width < 9px) { .mine, .card.is-wide > b { gap: 0 } }", 1],
  [".card .hint { gap: 0 }", 1],
  [".ticket:hover { gap: 0 }", 1],
  ["/* .card { } */ .mine .card, .card:has(> .mine), .ticket > .mine { gap: 0.5em }", 0],
])("a page's stylesheet with %j has %i selectors that belong elsewhere", (source, count) => {
  const others = {
    "ui/theme/cards.css": ".card, .hint { gap: 0 }",
    "pages/ticket.css": ".ticket { gap: 0 }",
  };
  expect(findStrayStyles({ "pages/mine.css": source, ...others })).toHaveLength(count);
});
