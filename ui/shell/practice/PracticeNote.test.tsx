// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import { defaultBackendInfo } from "../store/appStoreValue";
import { startApp } from "../testing/startApp";

afterEach(cleanup);

it.each([true, undefined])(
  "marks the title bar and the dialogs only on the practice engine: %s",
  async (practice) => {
    const { host } = await startApp({});
    act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, practice }));
    const isMarked = [screen.queryByTitle(PRACTICE_TEXT)?.textContent === "practice"];
    for (const name of ["Paper", "Tavrek Stats"]) {
      await act(async () => fireEvent.click(screen.getByRole("button", { name })));
      const dialog = within(screen.getByRole("dialog"));
      isMarked.push(dialog.queryByText(PRACTICE_TEXT) !== null);
      fireEvent.click(dialog.getByRole("button", { name: "Close" }));
    }
    expect(isMarked).toEqual(Array(3).fill(practice === true));
  },
);
