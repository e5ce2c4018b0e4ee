// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { failResult, okResult, type ResultEnvelope } from "#model/results/resultEnvelope";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import type { TrailerTarget } from "../kit/trailerTarget";
import { TrailerPlayer } from "./TrailerPlayer";
import { buildTrailerTimeline, timelineSeconds } from "./timeline";

// Nothing is drawn here: the contexts below have just a `canvas`, which is all that `playFilm`
// itself reads.
vi.mock("./paintTrailer");
vi.mock("../kit/stage/paintedTexture", () => ({
  contextOf: (canvas: HTMLCanvasElement) => ({ canvas }),
  createCanvas: () => ({ canvas: document.createElement("canvas") }),
}));

/**
 * Opening 2.2, four cards of 1.7, shots of 26.4 and closing 2.8.
 */
const SHORT_FILM_S = 38.2;

// The short film has 9 shots, the long one 14, each with 4 view cards, an opening and a closing.
// The sum of fractions needs `closeTo`.
it.each([
  [30, 15, SHORT_FILM_S],
  [60, 20, 64.6],
] as const)("plans the film of %s seconds in %s steps", (length, count, seconds) => {
  const steps = buildTrailerTimeline(length);
  expect([steps.length, timelineSeconds(steps)]).toEqual([count, expect.closeTo(seconds)]);
});

describe("TrailerPlayer", () => {
  const track = { stop: vi.fn() };
  let recorder: FakeRecorder;

  // Hands over its one chunk and then reports the stop, in the order `Recording` relies on. As it
  // supports WebM alone, the MP4 formats are passed over.
  class FakeRecorder {
    static isTypeSupported = (type: string) => type.startsWith("video/webm");
    stream = { getTracks: () => [track] };
    ondataavailable?: (event: { data: Blob }) => void;
    onstop?: () => void;
    onerror?: () => void;
    pause = vi.fn();
    resume = vi.fn();
    start() {
      // Lets a test fire events on the recorder of the current take.
      recorder = this;
    }
    stop() {
      this.ondataavailable?.({ data: new Blob(["film"]) });
      this.onstop?.();
    }
  }

  beforeEach(() => {
    track.stop.mockClear();
    vi.stubGlobal("MediaRecorder", FakeRecorder);
    // Set anew for each test, which also undoes the throwing version in the last one.
    HTMLCanvasElement.prototype.captureStream = vi.fn();
  });

  afterEach(() => {
    cleanup();
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  async function openPlayer(
    reply: () => Promise<ResultEnvelope<string>> = async () => okResult("film.webm"),
  ) {
    const player = {
      onTarget: vi.fn<(target: TrailerTarget | null) => void>(),
      onView: vi.fn(),
      onClose: vi.fn(),
    };
    const saveVideo = vi.fn(reply);
    await renderInApp(<TrailerPlayer {...player} />, { answers: { app: { saveVideo } } });
    // Comes before the stubs: `clearTimeout` is handed over by value below and must already be the
    // fake one.
    vi.useFakeTimers();
    // Ten frames a second are enough to follow the steps, and keep a whole film quick to run.
    vi.stubGlobal("requestAnimationFrame", (draw: () => void) => setTimeout(draw, 100));
    vi.stubGlobal("cancelAnimationFrame", clearTimeout);
    return { ...player, saveVideo };
  }

  // Matches the button with and without recording.
  const roll = () => fireEvent.click(screen.getByRole("button", { name: /^Roll/ }));
  const wait = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
  const pressEscape = () => fireEvent.keyDown(screen.getByRole("dialog"), { key: "Escape" });

  it("starts each view under its card, and swings the other way in the next take", async () => {
    const { onView, onTarget } = await openPlayer();
    const shots = () => onTarget.mock.calls.flatMap(([target]) => target?.shot ?? []);
    roll();
    // The second casino shot ends at 10.1 seconds and the penthouse card at 11.8. So the penthouse
    // view has begun, but just two shots have been aimed.
    await wait(10.3);
    expect(onView.mock.calls.flat()).toEqual(["casino", "penthouse"]);
    expect(shots().map(({ seed }) => seed)).toEqual([0, 1]);

    pressEscape();
    expect(onTarget).toHaveBeenLastCalledWith(null);
    roll();
    // Past 3.9 seconds, where the opening and the first card end and the first shot begins.
    await wait(4);
    expect(shots().at(-1)).toMatchObject({ kind: "establish", seed: 1 });
  });

  it("drops the recording at Esc, and closes only at the next", async () => {
    const { saveVideo, onClose } = await openPlayer();
    roll();
    pressEscape();
    // Longer than the film, so one that still ran on would reach its end and be saved.
    await wait(SHORT_FILM_S + 1);
    expect(track.stop).toHaveBeenCalled();
    expect(saveVideo).not.toHaveBeenCalled();
    expect(onClose).not.toHaveBeenCalled();
    pressEscape();
    expect(onClose).toHaveBeenCalledOnce();
  });

  it("holds film and recorder while the window is hidden", async () => {
    const setHidden = (isHidden: boolean) => {
      vi.spyOn(document, "hidden", "get").mockReturnValue(isHidden);
      fireEvent(document, new Event("visibilitychange"));
    };
    const { onView, saveVideo } = await openPlayer();
    roll();
    await wait(5);
    setHidden(true);
    // Longer than the whole film: if hidden time counted, it would be over on return.
    await wait(60);
    expect(recorder.pause).toHaveBeenCalledOnce();
    setHidden(false);
    // Makes 11 seconds of film time, within the penthouse card.
    await wait(6);
    expect(recorder.resume).toHaveBeenCalledOnce();
    expect(onView.mock.calls.flat()).toEqual(["casino", "penthouse"]);
    expect(saveVideo).not.toHaveBeenCalled();
  });

  it("keeps the palette's shortcut from the window for as long as a take lasts", async () => {
    // `fireEvent` answers false when a listener has prevented the key's default action.
    const reachesWindow = () => fireEvent.keyDown(screen.getByRole("dialog"), { key: "k", ctrlKey: true });
    await openPlayer();
    roll();
    expect(reachesWindow()).toBe(false);
    pressEscape();
    expect(reachesWindow()).toBe(true);
  });

  it("saves once, and ignores Esc meanwhile", async () => {
    // A reply that never comes holds the player in its saving phase.
    const { saveVideo, onClose } = await openPlayer(() => new Promise(() => {}));
    roll();
    await wait(SHORT_FILM_S + 1);
    pressEscape();
    screen.getByText("Saving the recording…");
    expect(saveVideo.mock.calls).toEqual([
      [new TextEncoder().encode("film"), "webm", "tavrek-wendrel-reel-30s"],
    ]);
    expect(onClose).not.toHaveBeenCalled();
  });

  // Undefined stands for no notice at all, as after a cancelled save.
  it.each<[string | undefined, () => Promise<ResultEnvelope<string>>]>([
    ["Saved film.webm", async () => okResult("film.webm")],
    [undefined, async () => failResult("canceled")],
    ["Nothing was recorded.", async () => failResult("Nothing was recorded.")],
    [
      "Could not save the recording: disk full",
      () => Promise.reject(new Error("Error invoking remote method 'app:saveVideo': Error: disk full")),
    ],
  ])("tells what became of the take: %s", async (note, reply) => {
    await openPlayer(reply);
    roll();
    await wait(SHORT_FILM_S + 1);
    screen.getByRole("button", { name: "Roll and record" });
    expect(document.querySelector(".tavrek-notice")?.textContent).toBe(note);
  });

  it("doesn't pass half a film off as saved", async () => {
    const { saveVideo } = await openPlayer();
    roll();
    // The film still plays to its end; `save` then throws before it reaches `saveVideo`.
    recorder.onerror?.();
    await wait(SHORT_FILM_S + 1);
    screen.getByText(/^Could not save the recording/);
    expect(saveVideo).not.toHaveBeenCalled();
  });

  it("plays the whole film when the recorder won't start", async () => {
    const { onView } = await openPlayer();
    // Replaced before the roll, since the stream is asked for when the take starts.
    HTMLCanvasElement.prototype.captureStream = () => {
      throw new Error("no encoder");
    };
    roll();
    await wait(SHORT_FILM_S + 1);
    expect(onView).toHaveBeenLastCalledWith("racetrack");
    // The note outlives the take because a film that ends without a recording leaves it alone.
    screen.getByText("Recording is unavailable here (no encoder); playing without it.");
  });
});
