/*
 * Renders an element inside the real app store, with a fake host behind it that keeps its state in
 * a local variable. The order counts: the host is installed on `window` before the store starts,
 * and the state is read before the first render. Configuration changes travel from `update` into
 * that variable and back to the store as a pushed `onChange`.
 */
import { act, render } from "@testing-library/react";
import type { ReactNode } from "react";
import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import type { BackendInfo } from "#model/engine/backendInfo";
import { defaultAppState } from "#model/state/appState";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppStateProvider } from "../store/AppStateProvider";
import { AppStore } from "../store/appStore";
import { defaultBackendInfo } from "../store/appStoreValue";
import { type Answers, FakeBridge } from "./fakeBridge";

interface Setup {
  config?: ConfigPatch;
  backend?: Partial<BackendInfo>;
  answers?: Answers;
}

/** Renders an element with toasts and the app store, on a host that stores and records configuration patches. */
export async function renderInApp(element: ReactNode, { config = {}, backend, answers = {} }: Setup = {}) {
  let state = { ...defaultAppState, config: withDefaultConfig(config) };
  const patches: ConfigPatch[] = [];
  // The groups `state`, `backend` and `config` are merged member by member with the test's answers
  // last. A test that replaces `config.update` therefore keeps the default `config.get`.
  const host: FakeBridge = new FakeBridge({
    ...answers,
    state: { get: async () => state, ...answers.state },
    backend: {
      info: async () => ({ ...defaultBackendInfo, status: "running", ...backend }),
      ...answers.backend,
    },
    config: {
      get: async () => state.config,
      async update(patch) {
        patches.push(patch);
        // The merge is shallow: a nested object in the patch replaces the old one as a whole.
        state = { ...state, config: { ...state.config, ...patch } };
        host.push("state", "onChange", state);
        return state.config;
      },
      ...answers.config,
    },
  });
  window.tavrek = host.tavrek;
  const store = new AppStore();
  store.start();
  // Pages are only shown once the settings are there.
  await store.getSnapshot().refresh.state();
  const { unmount } = render(
    <ToastProvider>
      <AppStateProvider store={store}>{element}</AppStateProvider>
    </ToastProvider>,
  );
  // Lets answers that are already resolved arrive, and React apply them, before the test looks at
  // the page.
  await act(async () => undefined);
  // `config` is a function because `state` is reassigned with each update; a plain value would
  // stay at what it was here.
  return { host, patches, unmount, config: () => state.config };
}
