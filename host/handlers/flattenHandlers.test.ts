/*
 * Checks that flattening sends exactly the sellable part of the list in live mode, and sends
 * nothing in Paper.
 */
import { expect, it, vi } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import type { FlattenPosition } from "#model/engine/terminalOrders";
import { FakeHost } from "../testing/fakeHost";
import { engineHandlers } from "./engineHandlers";

vi.mock("electron", () => ({}));

const held = { conditionId: "fed", side: "yes", size: 80 } as FlattenPosition;
/**
 * `blocked` holds the reason why it can't be sold, and any such text keeps the position out of the
 * request.
 */
const unsellable = { conditionId: "snow", side: "no", size: 5, blocked: "Nobody bids for it." };

it("sells at once what was listed, and nothing that could not be sold then", async () => {
  const host = new FakeHost(engineHandlers);
  host.config = { ...defaultConfig, accountMode: "live" };
  await host.ask("terminal.flattenWallet", [held, unsellable]);
  const sent = [["terminalFlattenWallet", { positions: [held] }]];
  expect(host.sent).toEqual(sent);
  host.config = defaultConfig;
  const answer = await host.ask("terminal.flattenWallet", [held]);
  expect(answer).toMatchObject({ ok: false, message: expect.stringContaining("Nothing was") });
  // Still the one request from before: the refused call added nothing.
  expect(host.sent).toEqual(sent);
});
