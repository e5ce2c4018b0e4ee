// @vitest-environment happy-dom
import { expect, it } from "vitest";
import { scrollIntoScrollParent } from "./scrollIntoScrollParent";

/**
 * With the margin of 8, whatever lies from 108 to 492 counts as in view. The middle is 300.
 */
const container = { top: 100, bottom: 500 };

it.each([
  ["below the fold", { top: 600, bottom: 630 }, 315],
  ["above it", { top: 20, bottom: 50 }, -265],
  ["cut by the edge", { top: 470, bottom: 495 }, 182.5],
  ["in view", { top: 108, bottom: 492 }, 0],
])("scrolls what is %s to the middle", (_where, place, scrolled) => {
  // The list has no overflow style, so the search must pass over it to reach the nav.
  document.body.innerHTML = `<nav style="overflow-y: auto"><ul><li></li></ul></nav>`;
  const [nav, item] = ["nav", "li"].map((name) => document.querySelector(name)) as HTMLElement[];
  if (!nav || !item) throw new Error("no elements");
  nav.getBoundingClientRect = () => container as DOMRect;
  item.getBoundingClientRect = () => place as DOMRect;
  let scrollTop = 0;
  // happy-dom does no layout, so the sizes are set by hand. This `scrollTop` has no limits, unlike
  // a browser's, which lets -265 through.
  Object.defineProperties(nav, {
    scrollHeight: { value: 900 },
    clientHeight: { value: 400 },
    scrollTop: { get: () => scrollTop, set: (value: number) => (scrollTop = value) },
  });
  scrollIntoScrollParent(item);
  expect(scrollTop).toBe(scrolled);
});
