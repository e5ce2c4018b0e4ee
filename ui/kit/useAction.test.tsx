// @vitest-environment happy-dom
import { act, cleanup, renderHook } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { ToastProvider } from "./toasts/ToastProvider";
import { type ActionOptions, useAction } from "./useAction";

type Reply = { ok: boolean };

afterEach(cleanup);

/**
 * The wrapper is required, since `useToast` throws outside a provider. Read `current` afresh after
 * each `act`, as it follows the latest render.
 */
const renderAction = () => renderHook(() => useAction(), { wrapper: ToastProvider }).result;
const toasts = () => [...document.querySelectorAll(".tavrek-toast")].map((card) => card.textContent);

// Each row gives a label, the task's reply, the options and the one toast expected. Giving
// `refusal` is what turns a missing reply into a failure: `undefined` passes without it, `null`
// fails with it.
it.each<[string, unknown, ActionOptions<Reply, string>, string]>([
  ["ok", { ok: true }, {}, "Saved"],
  ["no reply where none is needed", undefined, {}, "Saved"],
  ["a refusal", { ok: false, message: "Name required" }, { refusal: "Failed" }, "Name required"],
  ["a refusal with an error field", { ok: false, error: "No wallet" }, {}, "No wallet"],
  ["a refusal without words", { ok: false, message: "" }, { refusal: "Failed" }, "Failed"],
  ["an ok that is merely truthy", { ok: "false" }, {}, "Something went wrong. Try again."],
  ["no reply where ok is needed", null, { refusal: "Failed" }, "Failed"],
  ["a rejection", new Error("Error: Disk full"), { errorPrefix: "Not saved: " }, "Not saved: Disk full"],
])("reports %s", async (_case, reply, options, toast) => {
  const action = renderAction();
  const [onSuccess, onSettled] = [vi.fn(), vi.fn()];
  // A row that holds an `Error` stands for a rejected task; anything else is resolved as the
  // reply.
  const task = () => (reply instanceof Error ? Promise.reject(reply) : Promise.resolve(reply as Reply));
  const succeeded = await act(() =>
    action.current.run(task, { success: "Saved", onSuccess, onSettled, ...options }),
  );

  expect(toasts()).toEqual([toast]);
  // The success text doubles as the mark of a row that should succeed.
  expect(succeeded).toBe(toast === "Saved");
  expect(onSuccess).toHaveBeenCalledTimes(succeeded ? 1 : 0);
  // It must run after failures too.
  expect(onSettled).toHaveBeenCalledOnce();
  expect(action.current.isBusy).toBe(false);
});

it("ignores further calls, even of the same tick, until the reload is over", async () => {
  const action = renderAction();
  const task = vi.fn(async () => {});
  // A placeholder until the promise below hands over its `reject`, which happens at once because
  // an executor runs synchronously.
  let failReload = (_error: Error) => {};
  const reload = new Promise((_resolve, reject) => {
    failReload = reject;
  });
  await act(async () => {
    const { run } = action.current;
    // Not awaited, because it cannot finish before the reload does. Both calls use the same `run`
    // with no render between them, so busy state alone could not stop the second.
    void run(task, { key: "sync", onSettled: () => reload });
    expect(await run(task, { key: "cancel" })).toBe(false);
  });
  expect(await action.current.run(task)).toBe(false);
  // The key is still that of the first call; the ignored "cancel" did not replace it.
  expect(action.current).toMatchObject({ isBusy: true, busyKey: "sync" });
  expect(task).toHaveBeenCalledOnce();

  // A reload that fails must still free the hook, or each later call would be ignored.
  await act(async () => failReload(new Error("Gone")));
  expect(await act(() => action.current.run(task))).toBe(true);
});
