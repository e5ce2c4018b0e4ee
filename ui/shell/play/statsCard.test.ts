/*
 * Checks the stats from positions and account through to the texts on a recording canvas, and that
 * the practice note is part of the picture.
 */
import { expect, it } from "vitest";
import type { AccountSnapshot, BotPosition } from "#model/engine/ledger";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { drawStatsCard } from "./drawStatsCard";
import { statsRecord } from "./statsRecord";

/**
 * Only the first counts: the second has no cost and no filled contracts, and the third is a paper
 * position, so neither adds volume or trades.
 */
const positions = [
  { costUsd: 1234.56, filledContracts: 3 },
  { costUsd: null, filledContracts: 0 },
  { costUsd: 900, filledContracts: 9, status: "dry_run" },
] as BotPosition[];

// `totalOpened` wins over counting the positions, and the all-time profit over the realized one.
it.each([
  [null, ["+$0.00", "$1,235", "1"]],
  [{ realizedPnlUsd: -12.5, totalOpened: 1200 }, ["-$12.50", "$1,235", "1,200"]],
  [{ alltimePnlUsd: 1418.364, realizedPnlUsd: -12.5 }, ["+$1,418.36", "$1,235", "1"]],
])("shows the results of %j", (account, figures) => {
  const canvas = recordCanvas();
  drawStatsCard(
    canvas.context,
    {} as HTMLImageElement,
    0,
    statsRecord(account as AccountSnapshot, positions),
  );
  // Keeps the texts with a digit, which drops the headings and labels.
  expect(canvas.texts().filter((text) => /\d/.test(String(text)))).toEqual(figures);
});

it.each([true, false])("carries the practice note in the picture itself: %s", (isPractice) => {
  const canvas = recordCanvas();
  drawStatsCard(canvas.context, {} as HTMLImageElement, 0, statsRecord(null, []), isPractice);
  // Joining with spaces restores the one lost at the line break.
  expect(canvas.texts().join(" ").includes(PRACTICE_TEXT)).toBe(isPractice);
});
