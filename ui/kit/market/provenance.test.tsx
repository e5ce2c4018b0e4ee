/*
 * Renders the legend of sources and the note on unknown figures to static markup and compares
 * their visible text.
 */
import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import type { DataSource, SourceStamps } from "#model/engine/terminalMarkets";
import { SourcesLegend } from "./SourcesLegend";
import { UnknownFieldsNote } from "./UnknownFieldsNote";

/**
 * The legend reads only `source`; the age and the time are there to satisfy the type.
 */
const from = (source: DataSource) => ({ source, ageSec: 1, observedAt: "" });
/**
 * Tags become spaces, so that texts of neighbouring elements don't run together; then runs of
 * whitespace shrink to one.
 */
const textOf = (html: string) =>
  html
    .replace(/<[^>]+>/g, " ")
    .replace(/\s+/g, " ")
    .trim();

// CLOB comes first because `bid` does, not because its count is higher. The null `spread` is
// counted nowhere, and a record of nulls alone gives no markup.
it.each<[SourceStamps<string>, string]>([
  [
    { bid: from("clob"), volume: from("gamma"), ask: from("clob"), spread: null, mid: from("clob") },
    "Sources CLOB API ×3 Gamma API ×1",
  ],
  [{ bid: null }, ""],
])("counts the figures of each source: %#", (sources, text) => {
  expect(textOf(renderToStaticMarkup(<SourcesLegend sources={sources} />))).toBe(text);
});

it("names the figures that nobody could produce", () => {
  const unknowns = [
    { field: "spread", reason: "no quote" },
    { field: "volume", reason: "no answer" },
  ];
  const full = renderToStaticMarkup(<UnknownFieldsNote unknowns={unknowns} />);
  expect(textOf(full)).toBe("What we could not show spread — no quote volume — no answer");
  const compact = renderToStaticMarkup(<UnknownFieldsNote unknowns={unknowns} compact />);
  // The reasons are looked for in the raw markup, since `textOf` removes attributes along with
  // their tags.
  expect(compact).toContain('title="spread: no quote\n\nvolume: no answer"');
  expect(textOf(compact)).toBe("2 unknown");
  expect(renderToStaticMarkup(<UnknownFieldsNote unknowns={[]} />)).toBe("");
});
