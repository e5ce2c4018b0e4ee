import type { Page } from "playwright-core";
import type { Vector3Like } from "three";
import { button } from "./controls";
import { probeStage, type StageProbeOptions } from "./stageProbe";

/** A text is given up once both are over: on a slow machine, little of the scene's time passes in so many seconds. */
const TEXT_WAIT = { realMs: 60_000, sceneSec: 90 };
/** Leaves the engine, whose news many texts wait for, some of the machine. */
const STEP_PAUSE_MS = 20;

/** The account's result, which every view shows once the engine has answered. */
const RESULT = /^[+−]?\$\d/;

export interface LiveViewOptions extends StageProbeOptions {
  /** Chosen for the Agent Hub, which shows the first of its views otherwise. */
  view?: string;
}

/** Loads the window anew, with the stage probe and past the onboarding. */
export async function prepareLiveView(page: Page, { view, ...options }: LiveViewOptions = {}): Promise<void> {
  await probeStage(page, options);
  await page.evaluate(async (view) => {
    if (view) localStorage.setItem("tavrek.agentHub.view", view);
    await window.tavrek.state.acceptDisclaimer();
    await window.tavrek.app.markOnboardingSeen();
  }, view);
  await page.reload();
}

/** Opens the Agent Hub with its frames held: the scene's time passes only in the driver's calls. */
export async function openLiveView(page: Page, options?: LiveViewOptions): Promise<LiveViewDriver> {
  await prepareLiveView(page, options);
  const driver = new LiveViewDriver(page);
  await driver.hold();
  await button(page, "Agent Hub").dispatchEvent("click");
  await driver.advanceUntil(RESULT);
  return driver;
}

/** Plays a live view by keys and pointer. */
export class LiveViewDriver {
  readonly page: Page;

  constructor(page: Page) {
    this.page = page;
  }

  /** From then on the scene's time passes only in the calls below. */
  async hold(): Promise<void> {
    await this.page.evaluate(() => {
      window.stageProbe.isHeld = true;
    });
  }

  /** Returns what is written in the picture, and on the screens that were repainted, in the last frame. */
  advance(seconds = 0.05): Promise<string[]> {
    return this.page.evaluate((seconds) => {
      window.stageProbe.advance(seconds);
      return window.stageProbe.texts.map(({ text }) => text);
    }, seconds);
  }

  /** All that is written meanwhile: a screen's text is only seen in the frame that repaints it. */
  watch(seconds: number) {
    return this.page.evaluate(
      (frames) =>
        Array.from({ length: frames }).flatMap(() => {
          window.stageProbe.advance(0.05);
          return window.stageProbe.texts;
        }),
      Math.round(seconds * 20),
    );
  }

  /** As `watch`, each text once. */
  async read(seconds = 0.05): Promise<string[]> {
    return [...new Set((await this.watch(seconds)).map(({ text }) => text))];
  }

  /** Returns everything written in the step that brought the text. */
  async advanceUntil(wanted: string | RegExp, step = 0.2): Promise<string[]> {
    const deadline = Date.now() + TEXT_WAIT.realMs;
    for (let sceneSec = 0; ; sceneSec += step) {
      const texts = await this.read(step);
      if (texts.some((text) => (typeof wanted === "string" ? text === wanted : wanted.test(text))))
        return texts;
      if (Date.now() > deadline && sceneSec > TEXT_WAIT.sceneSec)
        throw new Error(`${wanted} never showed. Last: ${texts.join(" | ")}`);
      await new Promise((resolve) => setTimeout(resolve, STEP_PAUSE_MS));
    }
  }

  /** Holds a key for so many seconds of scene time. */
  async press(key: string, seconds = 0.05): Promise<string[]> {
    await this.page.keyboard.down(key);
    const texts = await this.advance(seconds);
    await this.page.keyboard.up(key);
    return texts;
  }

  /** Where a text of the last frame is anchored, in the window. */
  async placeOf(wanted: string): Promise<{ x: number; y: number }> {
    const place = await this.page.evaluate((wanted) => {
      const canvas = document.querySelector<HTMLCanvasElement>(".live-view-canvas:not(.is-away)");
      const found = window.stageProbe.texts.find(({ text }) => text === wanted);
      if (!canvas || !found) return null;
      const { left, top, width } = canvas.getBoundingClientRect();
      const scale = width / canvas.width;
      return { x: left + found.x * scale, y: top + found.y * scale };
    }, wanted);
    if (!place) throw new Error(`"${wanted}" is not in the picture.`);
    return place;
  }

  async clickText(wanted: string): Promise<void> {
    const { x, y } = await this.placeOf(wanted);
    await this.page.mouse.click(x, y);
  }

  /** Clicks what stands at a point of the scene. */
  async clickAt({ x, y, z }: Vector3Like): Promise<void> {
    const place = await this.page.evaluate(
      (point) => {
        const canvas = document.querySelector(".live-view-canvas:not(.is-away)");
        const { camera } = window.stageProbe;
        if (!canvas || !camera) throw new Error("Nothing has been drawn yet.");
        const { left, top, width, height } = canvas.getBoundingClientRect();
        const [x, y] = [camera.matrixWorldInverse, camera.projectionMatrix]
          .reduce(
            (vector, { elements }) =>
              [0, 1, 2, 3].map((row) =>
                vector.reduce((sum, value, column) => sum + value * (elements[4 * column + row] ?? 0), 0),
              ),
            point,
          )
          .map((value, _, [, , , w = 1]) => value / w);
        return { x: left + (width * (1 + (x ?? 0))) / 2, y: top + (height * (1 - (y ?? 0))) / 2 };
      },
      [x, y, z, 1],
    );
    await this.page.mouse.click(place.x, place.y);
  }
}
