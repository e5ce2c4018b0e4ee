import type { TestProject } from "vitest/node";
import { buildWhatChanged } from "#scripts/buildWhatChanged.mjs";
import { BROWSER_ADVICE, findOrInstallBrowser, findOrInstallTestBrowser } from "#scripts/installBrowser.mjs";

declare module "vitest" {
  interface ProvidedContext {
    /** Opens the application's window. */
    browserPath: string;
    /** Shows pages that need no window. */
    testBrowserPath: string;
  }
}

/** Builds what changed and finds the browsers. */
export default async function setup({ provide }: TestProject): Promise<void> {
  await buildWhatChanged();
  const browserPath = await findOrInstallBrowser();
  const testBrowserPath = await findOrInstallTestBrowser();
  if (!browserPath || !testBrowserPath) throw new Error(BROWSER_ADVICE);
  provide("browserPath", browserPath);
  provide("testBrowserPath", testBrowserPath);
}
