/*
 * Checks when followers hear of a change, how subscriptions end and how a derived value keeps up
 * with its sources.
 */
import { expect, it, vi } from "vitest";
import { animatedValue, derivedValue, isAnimatedValue, readValue } from "./animatedValue";

it("notifies every listener of a change, and none when the value stays", () => {
  const value = animatedValue(1);
  const second = vi.fn();
  // This follower unsubscribes while `set` is still looping. `second` is reached all the same,
  // because unsubscribing replaces the list instead of shortening the one in use.
  const endFirst = value.on("change", () => endFirst());
  value.on("change", second);

  value.set(1);
  expect(second).not.toHaveBeenCalled();
  value.set(2);
  value.set(3);
  expect(second.mock.calls).toEqual([[2], [3]]);
});

it("ends one of two equal subscriptions at a time", () => {
  const value = animatedValue(0);
  const follow = vi.fn();
  const end = value.on("change", follow);
  value.on("change", follow);
  // Removes one entry for `follow`; the equal second one still hears the change.
  end();
  value.set(1);
  expect(follow).toHaveBeenCalledTimes(1);
});

it("derives a value from several sources", () => {
  const width = animatedValue(2);
  const height = animatedValue(3);
  const area = derivedValue([width, height], () => width.get() * height.get());
  // The area goes from 2 × 3 = 6 to 2 × 5 = 10.
  height.set(5);
  expect(readValue(area)).toBe(10);
  expect([isAnimatedValue(area), isAnimatedValue(10), isAnimatedValue(null)]).toEqual([true, false, false]);
});
