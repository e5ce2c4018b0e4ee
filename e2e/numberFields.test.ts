/*
 * Tries the ways in which a browser can change a number field unasked: undo that reaches into
 * another field, dragged or pasted text, and arrow keys on a field out of sight. The tests start
 * from two neighbouring fields, the first just set to 10, and check that the number not being
 * edited stays as it was.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { knob, readConfig } from "./harness/controls";
import { test } from "./harness/test";
import { prepareAccount, showPage } from "./harness/walkPages";

/** Two numbers of the main engine that lie side by side, the first of which has just been changed to 10. */
async function openNumbers(page: Page) {
  await prepareAccount(page);
  await page.reload();
  await showPage(page, "Main Engine");
  const cap = knob(page, "Hard cap per trade");
  await cap.fill("10");
  await cap.press("Enter");
  const reserve = knob(page, "Min cash reserve");
  return { cap, reserve, reserveBefore: await reserve.inputValue() };
}

test("an undo too many leaves a number alone that was typed before in another field", async ({ page }) => {
  const { cap, reserve, reserveBefore } = await openNumbers(page);
  // Three clicks mark the whole number, so the 7 replaces it.
  await reserve.click({ clickCount: 3 });
  await page.keyboard.type("7");
  // More undos than there are edits in this field; the surplus must not take back the 10 in the
  // other.
  for (const _press of [1, 2, 3]) await page.keyboard.press("ControlOrMeta+z");
  expect([await cap.inputValue(), await reserve.inputValue()]).toEqual(["10", reserveBefore]);
  await page.keyboard.press("Enter");
  await page.keyboard.press("ControlOrMeta+z");
  expect(await cap.inputValue()).toBe("10");
});

test("a number that is marked doesn't land in another, dragged or pasted by a wheel pressed while scrolling", async ({
  page,
}) => {
  const { cap, reserve, reserveBefore } = await openNumbers(page);
  const onDigits = { x: 30, y: 15 };
  await cap.dblclick({ position: onDigits });
  // The drag starts on the marked digits, so it moves the text instead of marking anew.
  await cap.dragTo(reserve, { sourcePosition: onDigits });
  expect([await cap.inputValue(), await reserve.inputValue()]).toEqual(["10", reserveBefore]);
  // On systems with a primary selection, the middle button pastes the marked text.
  await reserve.click({ button: "middle" });
  expect(await reserve.inputValue()).toBe(reserveBefore);
});

test("arrow keys step a number, but scroll once it is out of sight; a press on its hint gives it no keys", async ({
  page,
}) => {
  const { cap } = await openNumbers(page);
  await cap.click();
  await page.keyboard.press("ArrowUp");
  const stepped = await cap.inputValue();
  expect(Number(stepped)).toBeGreaterThan(10);

  const readTop = async () => (await cap.boundingBox())?.y ?? 0;
  await page.mouse.wheel(0, 1500);
  let top = 0;
  // The page glides on for a moment.
  const hasLeft = async () => {
    const before = top;
    top = await readTop();
    return top < 0 && top === before;
  };
  // True once two readings agree above the window's edge: -200, -640, -640 passes on the third.
  // The last one stays in top for the comparison below.
  await expect.poll(hasLeft).toBe(true);
  await page.keyboard.press("ArrowUp");
  await expect.poll(readTop).toBeGreaterThan(top);
  expect(await cap.inputValue()).toBe(stepped);
  // No Enter followed the step, yet the number must be saved.
  await expect.poll(async () => (await readConfig(page)).hardMaxPositionUsd).toBe(Number(stepped));

  const hasFocus = () => cap.evaluate((input) => input === document.activeElement);
  await page.getByText("$ ceiling — applies in both modes").click();
  expect(await hasFocus()).toBe(false);
  await page.getByText("Hard cap per trade", { exact: true }).click();
  expect(await hasFocus()).toBe(true);
});
