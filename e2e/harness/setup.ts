import { chromium } from "playwright-core";
import type { TestProject } from "vitest/node";
import { buildWhatChanged } from "#scripts/buildWhatChanged.mjs";
import { BROWSER_ADVICE, findOrInstallBrowser } from "#scripts/installBrowser.mjs";

declare module "vitest" {
  interface ProvidedContext {
    browserEndpoint: string;
    browserPath: string;
  }
}

/** Builds what changed and starts the one browser that all end-to-end tests share. */
export default async function setup({ provide }: TestProject): Promise<() => Promise<void>> {
  await buildWhatChanged();
  const executablePath = await findOrInstallBrowser();
  if (!executablePath) throw new Error(BROWSER_ADVICE);
  const browser = await chromium.launchServer({ executablePath, chromiumSandbox: process.getuid?.() !== 0 });
  provide("browserEndpoint", browser.wsEndpoint());
  provide("browserPath", executablePath);
  return () => browser.close();
}
