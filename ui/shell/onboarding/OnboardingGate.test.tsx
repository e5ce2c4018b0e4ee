// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { startApp } from "../testing/startApp";
import { useTourControls } from "../tour/useTourControls";
import type { OnboardingWizardProps } from "./onboardingWizardProps";

/**
 * The props of the latest render, through which a test ends or closes the wizard as its buttons
 * would.
 */
let wizard: OnboardingWizardProps | null;
function Wizard(props: OnboardingWizardProps) {
  wizard = props;
  return <p>wizard</p>;
}
function BrokenWizard(): never {
  throw new Error("no wizard");
}
/**
 * It has no heading on purpose: `shownPage` is undefined while this page is open, which tells
 * staying here from moving on.
 */
function ReplayPage() {
  const { replayOnboarding } = useTourControls();
  return (
    <button type="button" onClick={replayOnboarding}>
      Replay
    </button>
  );
}

const isWizardShown = () => screen.queryByText("wizard") !== null;
const isTourOffered = () => screen.queryByText("Take a 1-minute tour of the app?") !== null;
const shownPage = () => screen.queryByRole("heading", { level: 1 })?.textContent;

async function start(state: { acceptedDisclaimer?: boolean; onboardingSeen?: number }) {
  const app = await startApp({ state, Wizard, pages: { guide: ReplayPage } });
  // The host refuses each time, so every test that closes the wizard through this helper also
  // shows that a failed save doesn't keep it open.
  const markOnboardingSeen = vi.fn(() => Promise.reject(new Error("old host")));
  app.host.answers.app = { markOnboardingSeen };
  return { ...app, markOnboardingSeen };
}

beforeEach(() => {
  // The marks for a first run and for an offered tour outlive a mount, so one test's marks would
  // change which wizard the next one gets.
  localStorage.clear();
  wizard = null;
});
afterEach(cleanup);

it("a first run ends on the chosen page, with the tour offered once", async () => {
  const { changeState, markOnboardingSeen } = await start({ acceptedDisclaimer: false, onboardingSeen: 0 });
  expect(wizard).toMatchObject({ replay: false, updated: false });
  // Now it looks like an update, which must not open the wizard again.
  changeState({ acceptedDisclaimer: true });
  act(() => wizard?.onDone("market"));
  expect([isWizardShown(), isTourOffered(), shownPage()]).toEqual([false, true, "market"]);
  expect(markOnboardingSeen).toHaveBeenCalledTimes(1);

  // The second first run ends like the first, but the offer was already marked when it appeared,
  // so it isn't made again.
  fireEvent.click(screen.getByText("Not now"));
  changeState({ acceptedDisclaimer: false });
  expect(isWizardShown()).toBe(true);
  act(() => wizard?.onDone("market"));
  expect(isTourOffered()).toBe(false);
});

// The first start writes the mark of a first run and is left unfinished. Round one finds that mark
// and gets the first run, whose `onDone` removes it. Round two starts from the same host state
// without the mark, so it gets the update. `replay` equals `updated` in both rounds: false for a
// first run, true for an update.
it("a first run that was left after the disclaimer comes back as a first run, not as an update", async () => {
  await start({ acceptedDisclaimer: false, onboardingSeen: 0 });
  for (const updated of [false, true]) {
    cleanup();
    await start({ acceptedDisclaimer: true, onboardingSeen: 0 });
    expect(wizard).toMatchObject({ replay: updated, updated });
    act(() => wizard?.onDone("agents"));
  }
});

it("an update shows once; a replay offers no tour and leaves the page unless a wallet is next", async () => {
  const { changeState } = await start({ onboardingSeen: 2 });
  expect(wizard).toMatchObject({ replay: true, updated: true });
  act(() => wizard?.onClose());
  // Level 1 is below the current 3 just as 2 was, yet a wizard that has been closed must not come
  // back by itself.
  changeState({ onboardingSeen: 1 });
  expect(isWizardShown()).toBe(false);

  // A replay that ends on "agents" stays on the guide, which has no heading; only "api" opens its
  // page.
  for (const [chosen, shown] of [
    ["agents", undefined],
    ["api", "api"],
  ] as const) {
    fireEvent.click(screen.getByText("guide"));
    fireEvent.click(screen.getByText("Replay"));
    expect(wizard).toMatchObject({ replay: true, updated: false });
    act(() => wizard?.onDone(chosen));
    expect([shownPage(), isTourOffered()]).toEqual([shown, false]);
  }
});

it("lets the user in when the wizard fails, and accepts the disclaimer as it says", async () => {
  vi.spyOn(console, "error").mockImplementation(() => undefined);
  const { host } = await startApp({ state: { acceptedDisclaimer: false }, Wizard: BrokenWizard });
  // The refusal shows that the dialog lets the user in even when the acceptance can't be saved.
  const acceptDisclaimer = vi.fn(() => Promise.reject(new Error("disk full")));
  host.answers.state = { acceptDisclaimer };
  // The async `act` lets the rejected promise settle, so the dialog has had its chance to close
  // before the check.
  await act(async () => fireEvent.click(screen.getByText("Accept and skip setup")));
  expect(acceptDisclaimer).toHaveBeenCalledTimes(1);
  expect(screen.queryByRole("dialog")).toBeNull();
  vi.restoreAllMocks();
});

it.each([
  ["paper", /the app starts on Paper .* with every engine off/],
  ["live", /the app stays Live/],
] as const)("says that the app is on %s when the wizard fails", async (accountMode, text) => {
  vi.spyOn(console, "error").mockImplementation(() => undefined);
  await startApp({ state: { acceptedDisclaimer: false }, config: { accountMode }, Wizard: BrokenWizard });
  expect(screen.getByRole("alert").textContent).toMatch(text);
  vi.restoreAllMocks();
});
