// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import type { ConfigPatch } from "#model/config/appConfig";
import type { AccountSnapshot } from "#model/engine/ledger";
import { okResult } from "#model/results/resultEnvelope";
import { defaultBackendInfo } from "../store/appStoreValue";
import { startApp } from "../testing/startApp";

/**
 * Live agents need the whole set: a live account, access switched on, live trade mode and an agent
 * that is itself live.
 */
const agentsLive: ConfigPatch = {
  accountMode: "live",
  mcpEnabled: true,
  mcpTradeMode: "live",
  mcpAgents: [defaultAgent("live")],
};
/**
 * A loss and a zero on purpose: -5 must keep its sign, and an ROI of 0 is a known figure that
 * shows as "+0.0%", not as a dash.
 */
const figures = { totalUsd: 1200, cashUsd: 1000, portfolioUsd: 200, sessionPnlUsd: -5, sessionRoiPct: 0 };

/**
 * Label and value are separate elements, so their texts run together: "Balance$1,200".
 */
const readFigures = () =>
  [...document.querySelectorAll(".tavrek-topfigure")].map((figure) => figure.textContent);
const readWarnings = () =>
  [...document.querySelectorAll(".tavrek-account-warnings > *")].map((warning) => warning.textContent);
/**
 * Takes the last button of that name, because the bar's "Stop agents" button and the dialog's
 * confirm button share one. The async `act` lets promises started by the click settle before the
 * test reads the screen.
 */
const press = (name: string) =>
  act(async () => fireEvent.click(screen.getAllByRole("button", { name }).at(-1) as HTMLElement));

afterEach(cleanup);

// NaN counts as unknown just like a missing account: only its own figure turns into a dash, but
// sharing needs all of them.
it.each<[string, Partial<AccountSnapshot> | undefined, string[], boolean]>([
  ["known", figures, ["Balance$1,200", "Session P&L-$5.00", "ROI+0.0%"], true],
  [
    "partly known",
    { ...figures, sessionPnlUsd: Number.NaN },
    ["Balance$1,200", "Session P&L—", "ROI+0.0%"],
    false,
  ],
  ["not read yet", undefined, ["Balance—", "Session P&L—", "ROI—"], false],
])("shows no figure that nobody produced: account %s", async (_, account, shown, canShare) => {
  await startApp({ account });
  expect(readFigures()).toEqual(shown);
  expect(screen.queryByRole("button", { name: /^Share to/ }) !== null).toBe(canShare);
  expect(screen.getByText(/^cash/).textContent).toBe(
    account ? "cash $1,000 · port $200.00" : "cash — · port —",
  );
});

it("tells when the engine is gone, and takes its figures back", async () => {
  // A null total with a running backend gives exactly one figure the "has not given it" title;
  // `getByTitle` throws on none or several.
  const { host } = await startApp({ account: { ...figures, totalUsd: null } });
  screen.getByTitle(/the backend is running, but has not given it/);
  act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "restarting" }));
  expect(document.querySelector(".tavrek-headline")?.textContent).toBe(
    "All engines paused · Backend restarting",
  );
  // The session P&L of -5 was known a moment ago. Once the backend leaves "running" it must not
  // stay on screen as if it were current.
  expect(readFigures()[1]).toBe("Session P&L—");
  expect(screen.getAllByTitle(/the backend is not running/)).toHaveLength(3);

  const restart = vi.fn(async () => okResult());
  // The other backend answers are kept, and only `restart` is replaced so that its calls can be
  // counted.
  host.answers.backend = { ...host.answers.backend, restart };
  act(() => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "stopped" }));
  await press("Start engine");
  expect(restart).toHaveBeenCalledTimes(1);
  await screen.findByText(/Backend online/, undefined, { timeout: 10_000 });
});

// The first row sets both a close-only region and the geoblock flag, yet expects one warning: the
// region's own status wins. In the third row no region is given, so the flag alone yields "Orders
// geoblocked", listed after the restriction.
it.each<[Partial<AccountSnapshot>, string[]]>([
  [{ tradingRegion: { status: "close_only" }, tradingGeoblocked: true }, ["Close-only region"]],
  [{ tradingRegion: { status: "blocked" } }, ["Orders geoblocked"]],
  [
    { tradingGeoblocked: true, tradingRestriction: { kind: "post_only", message: "" } },
    ["Post-only mode", "Orders geoblocked"],
  ],
  [{ tradingRestriction: { kind: "restarting", message: "" } }, ["Exchange restarting"]],
])("says what the exchange refuses: %j", async (account, warnings) => {
  await startApp({ account });
  expect(readWarnings()).toEqual(warnings);
});

it("stops the agents and their powers, and says so only when it worked", async () => {
  const { host } = await startApp({ config: { ...agentsLive, mcpAllowLiveSwitches: true } });
  // Kept so that the third press can succeed after the forced failure.
  const storeChange = host.answers.config?.update;
  host.answers.config = { update: () => Promise.reject(new Error("disk full")) };
  // The first press opens the question, the second confirms it and meets the rejected update. The
  // dialog must survive that, so that the user can try again from it.
  await press("Stop agents");
  await press("Stop agents");
  expect(screen.getByText("Could not stop the agents: disk full")).toBeTruthy();
  expect(screen.getByRole("dialog")).toBeTruthy();

  host.answers.config = { update: storeChange };
  // Only a stored change closes the dialog, removes the bar's button and brings the notice. The
  // notice mentions whole-account powers because `mcpAllowLiveSwitches` was on at the start.
  await press("Stop agents");
  expect(screen.queryByRole("dialog")).toBeNull();
  expect(screen.queryByRole("button", { name: "Stop agents" })).toBeNull();
  expect(screen.getByText(/^AI agents are back on paper.*whole-account powers are off, too\.$/)).toBeTruthy();
});
