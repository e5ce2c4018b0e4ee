import type { TestProject } from "vitest/node";
import { buildWhatChanged } from "#scripts/buildWhatChanged.mjs";
import { BROWSER_ADVICE, findOrInstallBrowser } from "#scripts/installBrowser.mjs";

declare module "vitest" {
  interface ProvidedContext {
    browserPath: string;
  }
}

/** Builds what changed and finds the browser. */
export default async function setup({ provide }: TestProject): Promise<void> {
  await buildWhatChanged();
  const executablePath = await findOrInstallBrowser();
  if (!executablePath) throw new Error(BROWSER_ADVICE);
  provide("browserPath", executablePath);
}
