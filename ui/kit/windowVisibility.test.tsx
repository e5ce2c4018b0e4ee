// @vitest-environment happy-dom
import { act, render } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { isWindowVisible, onWindowVisibilityChange, useWindowVisible } from "./windowVisibility";

function Aurora() {
  return useWindowVisible() ? "moves" : "rests";
}

it("follows the host and the page, and tells each change once", async () => {
  // Holds the resolver of the host's reply, so that the test can let it arrive after a push.
  let answer: (isVisible: boolean) => void = () => {};
  const host = new FakeBridge({
    app: {
      isVisible: () =>
        new Promise((resolve) => {
          answer = resolve;
        }),
    },
  });
  // Has to come before the render: `Aurora` is the first subscriber, and the first subscription is
  // what connects to the host and asks it.
  window.tavrek = host.tavrek;
  const { container } = render(<Aurora />);
  const heard = vi.fn();
  // Subscribed ahead of `heard`, so an error that got out of it would keep `heard` from being
  // called.
  onWindowVisibilityChange(() => {
    throw new Error("broken view");
  });
  onWindowVisibilityChange(heard);
  const show = (isVisible: boolean) => act(() => host.push("app", "onVisibility", isVisible));
  const state = () => [
    isWindowVisible(),
    container.textContent,
    document.documentElement.hasAttribute("data-window-hidden"),
  ];

  show(false);
  // The same state again is no change, so `heard` has one call and not two.
  show(false);
  expect(heard.mock.calls).toEqual([[false]]);
  expect(state()).toEqual([false, "rests", true]);

  // The reply to the first request comes after a push that said false, and must not overrule it.
  await act(async () => answer(true));
  expect(state()).toEqual([false, "rests", true]);

  show(true);
  expect(heard.mock.calls).toEqual([[false], [true]]);
  expect(state()).toEqual([true, "moves", false]);

  // The host still says that the window is shown; a hidden page is enough on its own.
  vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  act(() => document.dispatchEvent(new Event("visibilitychange")));
  expect(state()).toEqual([false, "rests", true]);
});
