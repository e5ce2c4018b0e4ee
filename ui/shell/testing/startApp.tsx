/*
 * Mounts the whole `AppRoot` on a fake host whose state lives in one variable. The defaults
 * describe a user who is past the disclaimer and onboarding, with a running engine and no
 * positions, so that a test names just what differs. Changes go through `changeState`, whether
 * they come from the app by `config.update` or from the test: it replaces the state and pushes it
 * to the subscribers.
 */
import { act, render } from "@testing-library/react";
import { Gauge } from "lucide-react";
import type { ComponentType } from "react";
import { type ConfigPatch, withDefaultConfig } from "#model/config/appConfig";
import type { AccountSnapshot } from "#model/engine/ledger";
import { okResult } from "#model/results/resultEnvelope";
import { type AppState, defaultAppState } from "#model/state/appState";
import { AppRoot } from "../AppRoot";
import type { OnboardingWizardProps } from "../onboarding/onboardingWizardProps";
import type { PageProps, PageTable } from "../pages/pageEntry";
import { type PageId, pageIds } from "../pages/pageIds";
import { defaultBackendInfo } from "../store/appStoreValue";
import { FakeBridge } from "./fakeBridge";

export interface AppSetup {
  /**
   * Laid over the defaults, except for its `config`: that is replaced by what the `config` option
   * below yields.
   */
  state?: Partial<AppState>;
  config?: ConfigPatch;
  /**
   * Passed on as it is, without filling in fields. Left out, the account request resolves to
   * undefined.
   */
  account?: Partial<AccountSnapshot>;
  /** Pages other than a heading that names them. */
  pages?: Partial<Record<PageId, ComponentType<PageProps>>>;
  Wizard?: ComponentType<OnboardingWizardProps>;
}

/**
 * Pages that the table marks as advanced; the others count as simple.
 */
const advancedPages: readonly PageId[] = ["logs", "main"];

/** Shows the whole window on a host that stores what it is told. */
export async function startApp({
  config = {},
  account,
  pages = {},
  Wizard = () => null,
  ...setup
}: AppSetup) {
  let state: AppState = {
    ...defaultAppState,
    acceptedDisclaimer: true,
    onboardingSeen: 3,
    uiMode: "advanced",
    ...setup.state,
    config: withDefaultConfig(config),
  };
  const host = new FakeBridge({
    state: {
      get: async () => state,
      // Reports success but leaves the state alone. A test that needs the acceptance to show calls
      // `changeState` itself.
      acceptDisclaimer: async () => okResult(),
    },
    config: {
      update: async (patch) => {
        // `changeState` is declared further down, which works because this body runs when the app
        // calls `update`, after the constant has been set.
        changeState({ config: { ...state.config, ...patch } });
        return state.config;
      },
    },
    data: { account: async () => account as AccountSnapshot, positions: async () => [] },
    backend: { info: async () => ({ ...defaultBackendInfo, status: "running" }) },
  });
  const changeState = (changes: Partial<AppState>) => {
    // Assigned before the push, so that a subscriber who answers the push with `state.get` reads
    // the new state too.
    state = { ...state, ...changes };
    host.push("state", "onChange", state);
  };
  window.tavrek = host.tavrek;
  // This DOM's animations fail when they are cancelled; without them the mascot stands still.
  Reflect.deleteProperty(Element.prototype, "animate");
  const { unmount } = render(<AppRoot pages={makePages(pages)} OnboardingWizard={Wizard} />);
  // The answers of the host.
  await act(async () => undefined);
  // The test's `changeState` is wrapped in `act`, so React has applied the change by the time it
  // returns. The inner one stays unwrapped for `config.update`.
  return { host, unmount, changeState: (changes: Partial<AppState>) => act(() => changeState(changes)) };
}

/**
 * Gives an entry to every page id, so the table is complete whatever a test passes. With `{ logs:
 * Custom }`, logs shows `Custom` in advanced mode, and main falls back to `NamedPage`.
 */
function makePages(components: NonNullable<AppSetup["pages"]>): PageTable {
  const entries = pageIds.map((id) => [
    id,
    {
      title: id,
      group: "app",
      icon: Gauge,
      mode: advancedPages.includes(id) ? "advanced" : "simple",
      component: components[id] ?? NamedPage,
    },
  ]);
  return Object.fromEntries(entries);
}

function NamedPage({ title }: PageProps) {
  return <h1>{title}</h1>;
}
