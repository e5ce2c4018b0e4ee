import { resolve } from "node:path";

const { TAVREK_WINDOW_BROWSER, TAVREK_RESOURCES } = process.env;

/** How this run of the stand-in was asked to behave. */
export const startOptions = {
  /** The Chromium that shows the window; null when pages are only served, to whoever has their address. */
  windowBrowser: TAVREK_WINDOW_BROWSER || null,
  /** The resources folder of a packaged build; null runs as a development build. */
  resourcesFolder: TAVREK_RESOURCES ? resolve(TAVREK_RESOURCES) : null,
};
