// @vitest-environment happy-dom

import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { AiAnalysis } from "#model/engine/ai";
import { emptyAnalysis, emptyCrossVenue } from "#model/engine/emptyReplies";
import type { CrossVenueMatch, RelatedMarkets, ResolutionRiskReport } from "#model/engine/terminalMarkets";
import { AnalysisReading } from "./AnalysisReading";
import { CrossVenuePanel } from "./CrossVenuePanel";
import { RelatedMarketsPanel } from "./RelatedMarketsPanel";
import { ResolutionRiskPanel } from "./ResolutionRiskPanel";

afterEach(cleanup);

const quote = { title: "Fed", probability: 40, bid: 39, ask: 41, volume24hUsd: null, closeTime: null };
/**
 * The side "no" is what triggers the wording for an inverted quote. The spread is left as the
 * empty reply has it, and the test below expects it to be missing.
 */
const crossVenue: CrossVenueMatch = {
  ...emptyCrossVenue(),
  conditionId: "0x1",
  interval: "1d",
  polymarket: quote,
  kalshi: { ...quote, subtitle: null, url: "https://example.com", ticker: "FED", side: "no" },
  match: { confidence: "weak", score: 0.5, for: ["Same month"], against: ["Another hour"] },
  fetchedAt: "",
};

it("tells that a price of the other venue was turned round, and why the two are compared", () => {
  render(<CrossVenuePanel result={crossVenue} isBusy={false} isOn onRun={() => {}} />);
  screen.getByText("Kalshi · NO side, inverted");
  screen.getByTitle("No spread is shown for a pairing this uncertain.");
  // The reasons are not in the document until this click, so the checks that follow would fail
  // without it.
  fireEvent.click(screen.getByText("Why do we think these are the same question?"));
  screen.getByText(/^Compared Polymarket YES with Kalshi NO/);
  screen.getByText("+ Same month");
  screen.getByText("− Another hour");
  fireEvent.click(screen.getByText("Hide"));
  expect(screen.queryByText("+ Same month")).toBeNull();
});

it("lists the checks also when there are too few for a score", () => {
  // One of the two checks is resolved, which is below the four the tooltip speaks of, and the
  // score is null accordingly.
  const report: ResolutionRiskReport = {
    conditionId: "0x1",
    checks: [
      { id: "a", label: "Who decides", detail: "Named.", level: "ok", resolved: true },
      { id: "b", label: "Disputes", detail: "Unread.", level: "unknown", resolved: false },
    ],
    resolvedCount: 1,
    totalCount: 11,
    score: null,
    scoreNote: "",
    resolverName: null,
    resolutionSource: null,
    fetchedAt: "",
  };
  render(<ResolutionRiskPanel report={report} isBusy={false} onRun={() => {}} />);
  // A missing score shows as a dash, and the tooltip gives the reason for it.
  expect(screen.getByTitle("Fewer than 4 checks resolved, so no score is shown.").textContent).toBe("—");
  // The second check has the level "unknown" but must read "n/a", because an unresolved check does
  // not show its level.
  expect(screen.getAllByRole("listitem").map(({ textContent }) => textContent)).toEqual([
    "okWho decidesNamed.",
    "n/aDisputesUnread.",
  ]);
});

// One and two removed sentences are both tried because noun, verb and pronoun all change with the
// count.
it.each([
  [1, "1 sentence was removed because it stated a numeric estimate for this market."],
  [2, "2 sentences were removed because they stated numeric estimates for this market."],
])("tells that %i estimates were taken out of the reading", (redactions, text) => {
  const analysis: AiAnalysis = {
    ...emptyAnalysis(),
    ok: true,
    provider: "anthropic",
    model: "model-1",
    askedAt: "",
    latencyMs: 4321,
    webSearch: true,
    redactions,
  };
  const { container } = render(<AnalysisReading analysis={analysis} />);
  screen.getByText(`${text} This panel does not show a model’s price.`);
  // The pattern is anchored at both ends, so it fixes what the reading starts with and that the
  // line on model and duration comes last. The 4321 ms are shown as 4.3s.
  expect(container.textContent).toMatch(/^No view.*model-1 · — · 4\.3s · web search on$/);
});

it("opens a sibling, and sums only groups with one winner", () => {
  // The only sibling costs 20 while the sum is 80, so the expected text proves that the total is
  // taken from the reply and not added up from the rows.
  const related: RelatedMarkets = {
    conditionId: "0x1",
    eventSlug: null,
    rows: [
      {
        conditionId: "0x2",
        title: "Hike",
        probability: 20,
        volume24hUsd: null,
        gapCents: null,
        contradicts: false,
      },
    ],
    sumProbability: 80,
    negRisk: true,
    fetchedAt: "",
    note: null,
  };
  const onOpen = vi.fn();
  const { container, rerender } = render(<RelatedMarketsPanel related={related} onOpen={onOpen} />);
  // One row and the market itself make two legs.
  expect(container.textContent).toContain("The 2 legs sum to 80.0¢.");
  fireEvent.click(screen.getByText("Hike"));
  // The handler must get the condition id alone, without the click event.
  expect(onOpen.mock.calls).toEqual([["0x2"]]);

  // Without a single winner both the sum and the "mutually exclusive" pill have to go, although
  // sumProbability is still 80.
  rerender(<RelatedMarketsPanel related={{ ...related, negRisk: false }} onOpen={onOpen} />);
  expect(container.textContent).not.toMatch(/legs sum|mutually exclusive/);
  // With no rows and a null note there is nothing to say, so the panel renders nothing at all, not
  // even its header.
  rerender(<RelatedMarketsPanel related={{ ...related, rows: [] }} onOpen={onOpen} />);
  expect(container.textContent).toBe("");
});
