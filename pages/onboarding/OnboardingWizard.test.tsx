// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { startApp } from "#ui/shell/testing/startApp";
import { OnboardingWizard } from "./OnboardingWizard";

const press = (name: string) => act(async () => fireEvent.click(screen.getByRole("button", { name })));

afterEach(cleanup);

it("lets nobody in who hasn't accepted the disclaimer, in so far as it could be stored", async () => {
  const { host } = await startApp({ state: { acceptedDisclaimer: false }, Wizard: OnboardingWizard });
  const acceptDisclaimer = vi
    .fn()
    .mockRejectedValueOnce(new Error("disk full"))
    .mockResolvedValue({ ok: true });
  host.answers.state = { ...host.answers.state, acceptDisclaimer };
  fireEvent.keyDown(document.body, { key: "Escape" });
  const [risks, eligible] = screen.getAllByRole("checkbox") as [HTMLElement, HTMLElement];

  fireEvent.click(risks);
  await press("Start on paper");
  expect(acceptDisclaimer).not.toHaveBeenCalled();
  fireEvent.click(eligible);
  await press("Connect a wallet");
  expect(screen.getByText("disk full")).toBeTruthy();
  await press("Connect a wallet");
  expect(screen.queryByRole("dialog")).toBeNull();
  expect(screen.getByRole("heading", { level: 1 }).textContent).toBe("api");
});
