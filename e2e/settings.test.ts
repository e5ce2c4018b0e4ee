/*
 * Follows a provider's key through the Settings page: typed, saved, tested, kept over a restart of
 * the engine and removed. At each stage findText searches the page, and later the files and the
 * output, for the secret part of the key.
 */
import { expect } from "vitest";
import { findText, readFiles, readPage } from "./harness/findSecret";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

/**
 * Long and unusual enough not to turn up by chance, so each hit is the key itself.
 */
const secret = "s3cr3t".repeat(6);

test("a provider's key is saved, stays nowhere, and is removed", async ({ start, open }) => {
  const app = await start();
  const page = await open(app);
  const button = (name: string | RegExp) => page.getByRole("button", { name });
  await passOnboarding(page);
  await page.getByRole("navigation").getByRole("button", { name: "Settings" }).click();

  await button("OpenAI").click();
  await page.getByText("No OpenAI key yet.").waitFor();
  await page.getByText("Don't paste a real key.").waitFor();
  expect(await button("Test connection").isDisabled()).toBe(true);
  await page.locator("input[type=password]").fill(`sk-${secret}`);
  // The one expected hit also proves that the search can find the secret, which gives weight to
  // the empty results later.
  expect(findText(await readPage(page), secret)).toEqual(["fields"]);
  await page.keyboard.press("Enter");
  await button("OpenAI Key saved").waitFor();
  await button("Test connection").click();
  await page.getByRole("main").getByRole("status").waitFor();
  expect(findText(await readPage(page), secret)).toEqual([]);

  // An engine that ends writes what it still had to save.
  await page.evaluate(() => window.tavrek.backend.restart());
  await button("Remove the saved OpenAI key").waitFor();
  const files = readFiles(app);
  // Shows first that the files read include the settings with the provider in them. Otherwise the
  // empty result below could come from having read nothing.
  expect(findText(files, '"openai"')).toContainEqual(expect.stringMatching(/settings.json$/));
  expect(findText({ ...files, output: app.output() }, secret)).toEqual([]);

  await button("Remove the saved OpenAI key").click();
  await page.getByText("OpenAI key removed.").waitFor();
  await page.getByText("No OpenAI key yet.").waitFor();
  expect(await button("Test connection").isDisabled()).toBe(true);
});
