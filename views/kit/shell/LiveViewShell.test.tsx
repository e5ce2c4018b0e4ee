// @vitest-environment happy-dom

import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { BackendInfo } from "#model/engine/backendInfo";
import { setGlassQuality } from "#ui/glass/glassState";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { wait } from "#ui/kit/testing/userActions";
import { activityBus } from "#ui/shell/activity/activityBus";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { Store, useStore } from "#ui/state/store";
import type { LiveViewController, LiveViewOptions } from "../liveView";
import { makeAccount, makeSettled } from "../testing/fixtures";
import { type TrailerTarget, TrailerTargetContext } from "../trailerTarget";
import { LiveViewShell } from "./LiveViewShell";

// The tests wait for minutes, which only fake timers make quick. The activity bus is shared by the
// whole module, so records left by one test would be replayed in the next.
beforeEach(() => {
  setGlassQuality("frost");
  vi.useFakeTimers();
  activityBus.clear();
});
// Unmounting comes first, so that the components clear their timers while the fake clock that made
// them is still installed.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const press = (key: string, target: Element = document.body) => fireEvent.keyDown(target, { key });
/**
 * The same button may be on the page more than once, so the first match is read. A name that
 * matches nothing throws instead of counting as not pressed.
 */
const isPressed = (name: string) =>
  screen.getAllByRole("button", { name })[0]?.getAttribute("aria-pressed") === "true";
const isFullscreen = () => screen.queryByRole("button", { name: "Exit" }) !== null;

/**
 * The trailer comes from a store, so a test can change the context from outside React. The input
 * gives a test a text field to press keys in.
 */
function Stage({ trailer, ...options }: LiveViewOptions & { trailer: Store<TrailerTarget | null> }) {
  return (
    <TrailerTargetContext value={useStore(trailer)}>
      <LiveViewShell {...options} />
      <input aria-label="Search" />
    </TrailerTargetContext>
  );
}

/**
 * Renders the shell around a fake controller. The given members are assigned onto the fake itself,
 * so `view` and `controller` are one object, seen through two types. Abilities such as walking and
 * sound are absent unless a test passes them.
 */
async function show(
  members: Partial<LiveViewController> = {},
  options?: Partial<LiveViewOptions>,
  answers?: Answers,
) {
  // The first frame is reported as soon as the view starts. Reading `controller` before its
  // declaration works because start runs only after the constant is set.
  const view = {
    start: vi.fn(() => controller.onFirstFrame?.()),
    stop: vi.fn(),
    dispose: vi.fn(),
    setOutput: vi.fn<LiveViewController["setOutput"]>(),
    ingest: vi.fn<LiveViewController["ingest"]>(),
    activity: vi.fn<LiveViewController["activity"]>(),
    payday: vi.fn(),
    setTour: vi.fn(),
    resetView: vi.fn(),
    cine: vi.fn(),
    fps: 58,
  };
  const controller: LiveViewController = Object.assign(view, members);
  const create = vi.fn(() => controller);
  const trailer = new Store<TrailerTarget | null>(null);
  const texts = { hint: "drag", loading: "Opening…", tourLabel: "Tour", tourTitle: "", frameBg: "black" };
  // The options are spread after `create`, so a test can put a failing one in its place.
  const app = await renderInApp(<Stage {...texts} create={create} {...options} trailer={trailer} />, {
    answers,
  });
  await wait(50);
  return { ...app, view, controller, create, trailer };
}

it("runs one controller while the window can be seen, and leaves it alone after the end", async () => {
  const { view, create, host, unmount } = await show();
  await wait(500);
  screen.getByText(/58 fps/);
  // The fake has neither setWalk nor setSoundMuted, so their buttons must not be offered.
  expect(screen.queryByRole("button", { name: /Walk|Sound/ })).toBeNull();

  act(() => host.push("app", "onVisibility", false));
  act(() => host.push("app", "onVisibility", true));
  // Hiding the window stops the view, and showing it starts the same one again: one creation, two
  // starts, one stop.
  expect([create, view.start, view.stop].map(({ mock }) => mock.calls.length)).toEqual([1, 2, 1]);

  activityBus.publish({ kind: "agent", mode: "paper", message: "", approvalId: null, decision: null });
  unmount();
  // Forgets the calls made up to and during the unmount, except those to dispose. What is listed
  // at the end is therefore dispose and anything called too late.
  for (const member of Object.values(view))
    if (vi.isMockFunction(member) && member !== view.dispose) member.mockClear();
  activityBus.publish({ kind: "agent", mode: "paper", message: "", approvalId: null, decision: null });
  // Ten minutes of fake time would fire any polling or replay timer that outlived the shell.
  await wait(600_000);
  const called = Object.entries(view).filter(
    ([, member]) => vi.isMockFunction(member) && member.mock.calls.length,
  );
  expect(called.map(([name]) => name)).toEqual(["dispose"]);
});

it("says that it is loading until the first picture shows", async () => {
  // This start reports no frame, so the loading text stays until the test reports one by hand.
  const { controller } = await show({ start: vi.fn() });
  screen.getByText("Opening…");
  act(() => controller.onFirstFrame?.());
  expect(screen.queryByText("Opening…")).toBeNull();
});

it("says why a view could not start", async () => {
  await show(
    {},
    {
      create: () => {
        throw new Error("no context");
      },
    },
  );
  expect(screen.getByRole("alert").textContent).toBe("WebGL could not start: no context");
  expect(screen.queryByText("Opening…")).toBeNull();
});

it("steps back once for each Esc: the view's own, walking, full screen, the tour", async () => {
  // The view handles the first Esc itself by returning true. Later calls return undefined, which
  // passes the key on to the shell.
  const { view } = await show({ setWalk: vi.fn(), escape: vi.fn().mockReturnValueOnce(true) });
  // The tour is on at the start, so t turns it off, and the capital T further down turns it on
  // again.
  press("t");
  expect(isPressed("Tour")).toBe(false);
  for (const name of ["Walk", "Fullscreen"]) fireEvent.click(screen.getByRole("button", { name }));
  press("T");
  // Esc in a text field must not count. Otherwise it would use up the one true answer of `escape`,
  // and each state below would come one press early.
  press("Escape", screen.getByLabelText("Search"));

  // Each row holds walking, full screen, the tour and the number of view resets after one more
  // Esc. Only the last press, which ends the tour, resets the view.
  const states = [1, 2, 3, 4].map(() => {
    press("Escape");
    return [isPressed("Walk"), isFullscreen(), isPressed("Tour"), view.resetView.mock.calls.length];
  });
  expect(states).toEqual([
    [true, true, true, 0],
    [false, true, true, 0],
    [false, false, true, 0],
    [false, false, false, 1],
  ]);
  // The fourth argument tells what the picture is for: the page at first, the full-screen layer,
  // then the page again.
  expect(view.setOutput.mock.calls.map(([, , , kind]) => kind)).toEqual(["page", "cinema", "page"]);
});

it("keeps Tab inside full screen, and leaves it to a dialog with the focus", async () => {
  await show();
  const fullscreen = screen.getByRole("button", { name: "Fullscreen" });
  // A fired click event doesn't move the focus as a real click would, so the button is focused by
  // hand.
  fullscreen.focus();
  fireEvent.click(fullscreen);
  // Shift+Tab from outside the layer wraps round to the last button of its bar.
  fireEvent.keyDown(document.body, { key: "Tab", shiftKey: true });
  expect(document.activeElement).toBe(screen.getByRole("button", { name: "Exit" }));

  // The dialog takes the focus when it mounts, which makes the full-screen layer close. Closing
  // must not pull the focus back out of the dialog.
  render(<DialogLayer />);
  expect(isFullscreen()).toBe(false);
  expect(document.activeElement).toBe(screen.getByRole("dialog"));
});

it("switches the sound by the view's own state, and shows what the view follows", async () => {
  const setSoundMuted = vi.fn();
  // The fake says that it is muted whatever it is told, so m has to ask for the opposite of that
  // answer, which is false.
  const { view, controller } = await show({ setSoundMuted, soundMuted: () => true });
  press("m");
  expect(setSoundMuted.mock.calls).toEqual([[false]]);
  screen.getByTitle(/^Sound on/);

  // The shell puts its own handler on the controller, and the name passed to it appears on the
  // Back button.
  act(() => controller.onFocusChange?.("btc"));
  fireEvent.click(screen.getByRole("button", { name: "Back · following btc · Esc" }));
  expect(view.resetView).toHaveBeenCalledOnce();
});

it("replays the newest twelve records of three minutes, and delivers each record once", async () => {
  const publish = (message: string, agoMs: number) =>
    activityBus.publish(
      { kind: "agent", mode: "paper", message, approvalId: null, decision: null },
      Date.now() - agoMs,
    );
  // Records 0 to 18 are 20 to 2 ms old, while 19 is 181 s old and falls outside the three minutes
  // although it was published last. The newest twelve of the rest are 7 to 18.
  for (let index = 0; index < 20; index++) publish(String(index), index === 19 ? 181_000 : 20 - index);
  const { view } = await show();
  await wait(2000);
  // After about two seconds only two records have been replayed. A live one doesn't queue behind
  // the other ten, so it comes out third.
  publish("live", 0);
  await wait(60_000);
  // The exclamation mark stands for a record that was delivered as live and not as a replay.
  const delivered = view.activity.mock.calls.map(
    ([{ ev }, isReplayed]) => `${"message" in ev && ev.message}${isReplayed ? "" : "!"}`,
  );
  expect(delivered.join(" ")).toBe("7 8 live! 9 10 11 12 13 14 15 16 17 18");
});

it("keeps polling after a failure, and hands over only the keys that have an answer", async () => {
  // The first poll fails and later ones succeed, so the null below has to give way to an answer
  // without a remount.
  const status = vi.fn().mockRejectedValueOnce(new Error("down")).mockResolvedValue({ enabled: true });
  const { view } = await show(
    {},
    { wantsAutopilot: true, wantsSportsbook: true, extra: { library: "own" } },
    { autopilot: { status } },
  );
  const newest = () => view.ingest.mock.lastCall?.[0];
  expect(newest()).toMatchObject({ autopilot: null, library: "own" });
  // Autopilot is present as null after its failed poll, but the sportsbook has had no usable
  // answer and its key is left out altogether.
  expect(newest()).not.toHaveProperty("sportsbook");
  await wait(20_000);
  expect(newest()?.autopilot).toEqual({ enabled: true });
});

it("asks for the markets as soon as the engine runs, and as soon as the window is seen again", async () => {
  const discover = vi.fn(async () => ({ rows: [], note: "not running" }) as never);
  const market = vi.fn(async () => ({ market: null }) as never);
  const { host } = await show(
    { marketsWanted: () => ["fed"] },
    { wantsSportsbook: true },
    { terminal: { discover, market } },
  );
  const push = (status: BackendInfo["status"]) =>
    act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status }));
  await push("stopped");
  // Five minutes with a stopped engine must bring no request for a single market, even though the
  // view wants one.
  await wait(300_000);
  expect(market).not.toHaveBeenCalled();

  // Forgets the requests made so far, so the counts below start when the engine begins to run.
  discover.mockClear();
  await push("running");
  // No time has passed since the push, so these two requests come from the change of status and
  // not from a polling interval.
  expect(discover).toHaveBeenCalledTimes(2);
  await wait(8000);
  expect(market).toHaveBeenCalledOnce();

  // Both properties are replaced together, since they describe one state, and the event then
  // announces the change as a browser would.
  const setHidden = (isHidden: boolean) => {
    vi.spyOn(document, "hidden", "get").mockReturnValue(isHidden);
    vi.spyOn(document, "visibilityState", "get").mockReturnValue(isHidden ? "hidden" : "visible");
    return act(async () => fireEvent(document, new Event("visibilitychange")));
  };
  await setHidden(true);
  await wait(300_000);
  // The count still stands at two after five hidden minutes, so polling pauses while nobody can
  // see the window.
  expect(discover).toHaveBeenCalledTimes(2);
  await setHidden(false);
  // Two more requests follow at once when the window is seen again, without waiting for the next
  // interval.
  expect(discover).toHaveBeenCalledTimes(4);
});

it("keeps the markets on the board while the engine restarts, but not for long, and no run of its Autopilot", async () => {
  const listed = { conditionId: "fed", title: "Fed" };
  const discover = vi.fn(async () => ({ rows: [listed] }) as never);
  const status = async () => ({ running: true }) as never;
  const options = { wantsSportsbook: true, wantsAutopilot: true };
  const { view, host } = await show({}, options, { terminal: { discover }, autopilot: { status } });
  const push = (status: BackendInfo["status"]) =>
    act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status }));
  await push("running");
  // The answer is changed before the stop is announced, so a request that the stop sets off
  // already gets the empty list.
  discover.mockImplementation(async () => ({ rows: [], note: "not running" }) as never);
  await push("stopped");
  const newestRows = () => view.ingest.mock.lastCall?.[0].sportsbook?.rows;
  expect(newestRows()).toContainEqual(listed);
  // The status call would still answer that it is running, yet the stopped engine clears the
  // Autopilot at once, while the markets are kept for a time.
  expect(view.ingest.mock.lastCall?.[0].autopilot).toBeNull();
  // Ninety seconds are more than the old rows are kept, so the empty answer now replaces them.
  await wait(90_000);
  expect(newestRows()).toEqual([]);
});

it("celebrates a win that settles now, but none of those that arrive late from before", async () => {
  const { view, host } = await show();
  const settle = async (id: number, agoMs: number) => {
    host.push("data", "onAccount", makeAccount());
    host.push(
      "data",
      "onPosition",
      makeSettled(id, 90, { resolvedAt: new Date(Date.now() - agoMs).toISOString() }),
    );
    await wait(1000);
  };
  // This win settled an hour before the shell was mounted, so it must stay silent, while the one
  // that settles now brings the only payday.
  await settle(1, 3_600_000);
  await settle(2, 0);
  expect(view.payday.mock.calls).toEqual([[{ kind: "settlement", amountUsd: 90, label: "Market 2" }]]);
});

it("lends the view to a trailer, and takes it back", async () => {
  const { view, trailer } = await show({ setWalk: vi.fn() });
  fireEvent.click(screen.getByRole("button", { name: "Walk" }));
  const target = { canvas: document.createElement("canvas"), w: 1080, h: 1920, shot: null, shotKey: 0 };
  const shot = { kind: "push", dur: 2, seed: 1 } as const;
  // Lends the canvas without a shot, then starts a shot, then sends an equal target as a new
  // object. The shot key is still 1, so the last one must not start the shot again.
  for (const next of [target, { ...target, shot, shotKey: 1 }, { ...target, shot, shotKey: 1 }])
    act(() => trailer.set(next));
  expect(isPressed("Walk")).toBe(false);
  expect(view.setOutput).toHaveBeenLastCalledWith(target.canvas, 1080, 1920, "cinema");

  act(() => trailer.set(null));
  // The first null belongs to the target without a shot and the last to the return of the view.
  // The shot stands between them only once.
  expect(view.cine.mock.calls).toEqual([[null], [shot], [null]]);
  expect(view.setOutput.mock.lastCall?.[3]).toBe("page");
});
