// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { setGlassQuality } from "#ui/glass/glassState";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { AccountsPage } from "./AccountsPage";

// Unmounts the page, so that queries of a later test cannot find its leftovers.
afterEach(cleanup);

/**
 * The async `act` lets promises started by the click settle, so the synchronous queries afterwards
 * see the result.
 */
const click = (name: string) => act(async () => void fireEvent.click(screen.getByRole("button", { name })));

it("keeps an account whose launch failed in the list, from where it opens later", async () => {
  setGlassQuality("frost");
  const names = ["Default", "Alt"];
  // The first launch is refused with an empty message, which makes the page use its own text.
  // Later ones succeed.
  const launch = vi.fn().mockResolvedValueOnce({ ok: false, message: "" }).mockResolvedValue({ ok: true });
  const accounts = {
    current: async () => "Alt",
    // No entry is marked as current, so "This window" can only come from comparing names with
    // `current()`.
    list: async () => names.map((name, index) => ({ name, current: false, isDefault: index === 0 })),
    async create() {
      names.push("My Sports");
      return { ok: true, name: "My Sports" } as const;
    },
    launch,
  };
  await renderInApp(<AccountsPage />, { answers: { accounts } });
  expect(screen.getByText("This window").closest("section")?.textContent).toMatch(/^Alt/);

  await click("New account");
  fireEvent.change(screen.getByRole("textbox"), { target: { value: " My  Sports!! " } });
  await click("Create & open");
  screen.getByText("Could not open account");
  await click("Open My Sports");
  screen.getByText('Opening "My Sports"…');
  // Both launches use the name that `create` returned, not the text typed.
  expect(launch.mock.calls).toEqual([["My Sports"], ["My Sports"]]);
});
