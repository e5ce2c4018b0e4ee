// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { AccountSnapshot } from "#model/engine/ledger";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import { defaultBackendInfo } from "../store/appStoreValue";
import { startApp } from "../testing/startApp";

afterEach(cleanup);

// `undefined` is an engine that sends no such flag; it has to count as not practice.
it.each([true, undefined])(
  "marks the title bar and the dialogs only on the practice engine: %s",
  async (practice) => {
    const { host } = await startApp({});
    act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "running", practice }));
    // Without an account the stats dialog would show its message, which carries no practice note.
    act(() => host.push("data", "onAccount", { alltimePnlUsd: 0 } as AccountSnapshot));
    // Collects one answer for the title bar here and one for each dialog in the loop.
    const isMarked = [screen.queryByTitle(PRACTICE_TEXT)?.textContent === "practice"];
    for (const name of ["Paper", "Tavrek Stats"]) {
      await act(async () => fireEvent.click(screen.getByRole("button", { name })));
      const dialog = within(screen.getByRole("dialog"));
      isMarked.push(dialog.queryByText(PRACTICE_TEXT) !== null);
      // Closed before the next one opens, because `getByRole` fails on two dialogs.
      fireEvent.click(dialog.getByRole("button", { name: "Close" }));
    }
    // All three places have to agree: each marked on the practice engine, none otherwise.
    expect(isMarked).toEqual(Array(3).fill(practice === true));
  },
);

it.each([
  [true, "(Simulated) Tavrek Wendrel: "],
  [undefined, "Tavrek Wendrel: "],
])("says in a shared result whether it is simulated: %s", async (practice, start) => {
  const { host } = await startApp({ account: { totalUsd: 100, sessionPnlUsd: 5, sessionRoiPct: 5 } });
  const openExternal = vi.fn();
  // Catches the link that sharing would open, so that its text can be read.
  host.answers.app = { openExternal };
  act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "running", practice }));
  fireEvent.click(screen.getByRole("button", { name: /^Share to/ }));
  // The expected text follows directly after "?text=", so the mark has to lead the post, and
  // without practice the name comes first.
  expect(openExternal).toHaveBeenCalledWith(expect.stringContaining(`?text=${encodeURIComponent(start)}`));
});
