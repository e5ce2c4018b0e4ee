// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { startApp } from "#ui/shell/testing/startApp";
import { OnboardingWizard } from "./OnboardingWizard";

/**
 * Clicks the buttons one after the other. Each click has its own act, so that React has drawn the
 * next step before its button is looked up. A missing or ambiguous name throws, which makes every
 * press a check as well.
 */
async function press(...names: string[]) {
  for (const name of names) await act(async () => fireEvent.click(screen.getByRole("button", { name })));
}
const pressEscape = () => act(async () => fireEvent.keyDown(document.body, { key: "Escape" }));
const shownPage = () => screen.getByRole("heading", { level: 1 }).textContent;

// Unmounts the app after each test; a wizard left over would give the next test two buttons of the
// same name.
afterEach(cleanup);

// Walks the first run: Escape must not close it, one tick is not enough, and a failed save keeps
// the step open.
it("lets nobody in who hasn't accepted the disclaimer, in so far as it could be stored", async () => {
  const { host } = await startApp({ state: { acceptedDisclaimer: false }, Wizard: OnboardingWizard });
  // The first call fails and later ones succeed, so the same button can be tried twice.
  const acceptDisclaimer = vi
    .fn()
    .mockRejectedValueOnce(new Error("disk full"))
    .mockResolvedValue({ ok: true });
  // Replaces one answer and keeps the others of the host.
  host.answers.state = { ...host.answers.state, acceptDisclaimer };
  await pressEscape();
  await press("Continue");
  const [risks, eligible] = screen.getAllByRole("checkbox") as [HTMLElement, HTMLElement];

  fireEvent.click(risks);
  await press("Continue");
  // With one of two boxes ticked the wizard may not even ask for the acceptance to be stored.
  expect(acceptDisclaimer).not.toHaveBeenCalled();
  fireEvent.click(eligible);
  await press("Continue");
  expect(screen.getByText("disk full")).toBeTruthy();
  // The second try succeeds. Choosing Autopilot's setup makes the wizard five steps long, and the
  // wallet choice then leads to the fifth instead of ending it.
  await press("Continue", "Set up Autopilot", "Connect a wallet");
  expect(screen.getByRole("img", { name: "Onboarding step 5 of 5" })).toBeTruthy();
  await press("I'll do this later");
  expect(screen.queryByRole("dialog")).toBeNull();
  // The wallet choice of step four outlasts the skipped setup and decides the page.
  expect(shownPage()).toBe("api");
});

// An already accepted disclaimer lets Continue through without ticks. The absent welcome text at
// the end shows that a replay leaves without that toast.
it("after an update, needs no new ticks, names the mode, and Start on paper leaves Live", async () => {
  await startApp({ state: { onboardingSeen: 0 }, config: { accountMode: "live" }, Wizard: OnboardingWizard });
  expect(screen.getByText(/The update closed their connection/)).toBeTruthy();
  await press("Continue");
  expect(screen.getByText("LIVE")).toBeTruthy();
  await press("Continue", "Skip");
  expect(screen.queryByText(/still starts on Paper/)).toBeNull();
  expect(screen.getByText(/exits of real positions pause/)).toBeTruthy();
  await press("Start on paper");
  expect(screen.getByText("Back on Paper. Nothing can send a real order now.")).toBeTruthy();
  expect(screen.queryByText("Welcome to Tavrek Wendrel")).toBeNull();
});

// Three times Continue passes the agent step without adding anything, so there are 4. Only the
// setup button makes it 5, and a later Skip on the same step doesn't take it back.
it("only the button of Autopilot's setup adds its step, which then stays", async () => {
  await startApp({ state: { onboardingSeen: 0 }, Wizard: OnboardingWizard });
  const expectStep = (step: string) => screen.getByRole("img", { name: `Onboarding step ${step}` });
  await press("Continue", "Continue", "Continue");
  expectStep("4 of 4");
  await press("Back", "Skip");
  expectStep("4 of 4");
  await press("Back", "Set up Autopilot");
  expectStep("4 of 5");
  await press("Back", "Skip", "Start on paper");
  expectStep("5 of 5");
});

it("Escape closes the video first, and only then the wizard", async () => {
  await startApp({ state: { onboardingSeen: 0 }, Wizard: OnboardingWizard });
  fireEvent.click(screen.getByText(/^New here\?/));
  // The number of dialogs left after each Escape: first the wizard alone, then none.
  for (const stillOpen of [1, 0]) {
    await pressEscape();
    expect(screen.queryAllByRole("dialog")).toHaveLength(stillOpen);
  }
});
