/*
 * Renders the Perps page for tests over a fake bridge, with helpers to click, type and read the
 * table. The helpers search the whole document, so `renderPerpsPage` has to be awaited first.
 */
import { act, fireEvent, screen } from "@testing-library/react";
import { vi } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { PerpsPage } from "../PerpsPage";

interface Setup {
  config?: ConfigPatch;
  /** What differs from an empty board, and from a linked account with nothing in it. */
  board?: object;
  status?: object;
  answers?: Answers;
}

const emptyBoard = { ok: true, markets: [] };
/**
 * Merged one level deep: a test that passes its own `link` replaces this one whole,
 * `walletPresent` included.
 */
const linkedStatus = { trading: false, link: { linked: true, walletPresent: true } };

/**
 * The three bare mocks return undefined, so a test that needs a reply from them passes its own in
 * `answers.perps`, which wins. The returned `perps` holds the mocks made here, not those
 * replacements.
 */
export async function renderPerpsPage({ config, board, status, answers }: Setup = {}) {
  const perps = {
    board: vi.fn().mockResolvedValue({ ...emptyBoard, ...board }),
    status: vi.fn().mockResolvedValue({ ...linkedStatus, ...status }),
    cancelAll: vi.fn(),
    flatten: vi.fn(),
    backtest: vi.fn(),
  };
  const app = await renderInApp(<PerpsPage title="Perps" onNav={() => {}} />, {
    config,
    answers: { ...answers, perps: { ...perps, ...answers?.perps } },
  });
  return { ...app, perps };
}

export async function click(name: string | RegExp, role = "button"): Promise<void> {
  await act(async () => fireEvent.click(screen.getByRole(role, { name })));
}

/**
 * The blur has its own `act`, so the change is rendered before the field is left. Some fields
 * settle an emptied text only then.
 */
export async function typeInto(label: string | RegExp, text: string): Promise<void> {
  const field = screen.getByLabelText(label);
  await act(async () => fireEvent.change(field, { target: { value: text } }));
  await act(async () => fireEvent.blur(field));
}

/** The cells of every table row below the headings. */
export function readRows(): string[][] {
  return [...document.querySelectorAll("tbody tr")].map((row) =>
    [...row.children].map((cell) => cell.textContent),
  );
}
