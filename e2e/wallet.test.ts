/*
 * Saves, replaces and removes a wallet through its page, with an engine that at times refuses. The
 * second test then searches the app's files, the page and the process output for the key.
 */
import { expect } from "vitest";
import { configure } from "./harness/controls";
import { findText, readFiles, readPage } from "./harness/findSecret";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";
import { openPage } from "./harness/walkPages";

/**
 * Makes 64 hex digits, the length of a 32-byte key. The tests enter it with and without 0x, and a
 * search for the bare digits finds both forms.
 */
const keyDigits = "c0ffee00".repeat(8);
const depositWallet = `0x${"5afe".repeat(10)}`;

test("a wallet is saved in Paper while the engine refuses the settings", async ({ start, open }) => {
  const app = await start({ scenario: { pastDays: 0 } });
  const page = await open(app);
  await passOnboarding(page);
  // Only the settings fail from here on; saving the wallet is a request of its own and must still
  // succeed.
  app.setScenario({ methods: { setConfig: { error: "database is locked" } } });
  await configure(page, { maxOpenPositions: 3 });
  await page.getByRole("alert").filter({ hasText: "has not taken your latest settings" }).waitFor();
  await openPage(page, "Wallet");
  await page.getByLabel("Wallet private key (0x-hex)").fill(keyDigits);
  await page.getByRole("button", { name: "Save & connect" }).click();
  await page.getByText(/^Connected · balance \$.* ready to trade$/).waitFor();
});

test("a wallet is removed, saved, tested and refused, and its key stays nowhere", async ({ start, open }) => {
  const app = await start();
  // Collected from before the page opens, so that the final search covers what the app prints
  // during the whole test.
  let output = "";
  for (const stream of [app.process.stdout, app.process.stderr])
    stream?.on("data", (text) => (output += text));
  const page = await open(app);
  await passOnboarding(page);
  await page.getByRole("navigation").getByRole("button", { name: "Wallet" }).click();
  await page.getByText("Connected · Polygon mainnet").waitFor();

  await page.getByRole("button", { name: "Delete" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "Delete" }).click();
  await page.getByText("Wallet removed").waitFor();
  await page.getByText("Not connected").waitFor();

  const key = page.getByLabel("Wallet private key (0x-hex)");
  await key.fill(`0x${keyDigits}`);
  await page.getByLabel("Deposit wallet address").fill(depositWallet);
  await key.press("Enter");
  await page.getByText(/^Connected · balance \$.* ready to trade$/).waitFor();
  await page.getByText("Connected · Polygon mainnet").waitFor();
  await page.getByText("0x5afe…5afe").waitFor();
  // The field is emptied after saving, so the key doesn't stay in the page.
  expect(await key.inputValue()).toBe("");
  expect(await page.getByText("Polymarket allows trading").count()).toBe(0);

  // The key is entered once more and refused this time, because an error path could leave it in a
  // message or a log.
  app.setScenario({
    methods: { setCredentials: { error: "[wallet_locked] The keystore is locked." } },
  });
  await key.fill(keyDigits);
  await page.getByRole("button", { name: "Save & connect" }).click();
  await page.getByText("The keystore is locked.").waitFor();

  // An engine that ends writes what it still had to save.
  await page.evaluate(() => window.tavrek.backend.stop());
  // Finding the deposit address in the records shows that the search does reach saved data.
  // Without that, an empty result for the key would prove little.
  await expect
    .poll(() => findText(readFiles(app), depositWallet))
    .toContainEqual(expect.stringMatching(/records.jsonl$/));
  const places = { ...readFiles(app), ...(await readPage(page)), output };
  expect(findText(places, keyDigits)).toEqual([]);
});
