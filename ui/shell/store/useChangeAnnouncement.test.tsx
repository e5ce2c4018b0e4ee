// @vitest-environment happy-dom
import { act, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { NOT_TAKEN_TEXT } from "#model/texts/notTakenText";
import { renderInApp } from "../testing/renderInApp";
import { defaultBackendInfo } from "./appStoreValue";
import { useChangeAnnouncement } from "./useChangeAnnouncement";

/**
 * Set at each render, so that the test can announce from outside the component.
 */
let announce: ReturnType<typeof useChangeAnnouncement>;

function Announcer() {
  announce = useChangeAnnouncement();
  return null;
}

it("says of the settings only what holds: the last change, or that the engine has not taken it", async () => {
  const { host } = await renderInApp(<Announcer />);
  // Both share one topic, so the second announcement dismisses the first although they come in the
  // same moment.
  act(() => {
    announce("The app is LIVE.", "warn");
    announce("Back on Paper.");
  });
  screen.getByText("Back on Paper.");
  expect(screen.queryByText("The app is LIVE.")).toBeNull();

  // The engine runs but has refused the settings, which `configError` tells.
  const refusing = { ...defaultBackendInfo, status: "running" as const, configError: "No." };
  await act(async () => host.push("backend", "onInfo", refusing));
  act(() => announce("The app is LIVE.", "warn"));
  screen.getByText(NOT_TAKEN_TEXT);
  // The refusal replaces the new text and also removes the older "Back on Paper.", which may no
  // longer hold.
  expect(screen.queryByText(/Paper|LIVE/)).toBeNull();
});
