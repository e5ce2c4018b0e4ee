// @vitest-environment happy-dom
import { cleanup, screen } from "@testing-library/react";
import { afterEach, it, vi } from "vitest";
import type { SignalRecord } from "#model/engine/ledger";
import { wait } from "#ui/kit/testing/userActions";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { SignalsPage } from "./SignalsPage";

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it("lets signals grow old while a silent engine sends no newer ones", async () => {
  // Set before the signal is made, so its creation time and the page's clock start from the same
  // instant and the age reads 0s.
  vi.useFakeTimers();
  const signal = { id: 1, source: "whale", createdAt: new Date().toISOString() } as SignalRecord;
  // The second and later requests never settle, so the age can only change through the passing of
  // time, not through new data.
  const signals = vi
    .fn()
    .mockResolvedValueOnce([signal])
    .mockReturnValue(new Promise(() => {}));
  await renderInApp(<SignalsPage />, { answers: { data: { signals } } });
  screen.getByText("0s ago");
  await wait(60_000);
  screen.getByText("1m ago");
});
