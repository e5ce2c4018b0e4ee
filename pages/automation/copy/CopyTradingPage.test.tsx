// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { CopyStatus } from "#model/engine/copyTrading";
import type { AccountSnapshot, BotPosition } from "#model/engine/ledger";
import type { BiggestWinnersReply } from "#model/engine/venueData";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { CopyTradingPage } from "./CopyTradingPage";

/**
 * Forty hex digits after 0x make a valid address here. Both are in lower case, the form the tests
 * expect to find stored.
 */
const first = `0x${"a".repeat(40)}`;
const second = `0x${"b".repeat(40)}`;
/**
 * Keeps the 0x prefix as it is and raises the digits alone, so the page gets another spelling of
 * the same wallet.
 */
const inCapitals = (address: string) => `0x${address.slice(2).toUpperCase()}`;

const idle = { authed: true, trading: false, wallets: [], todayPnlUsd: 0 } as unknown as CopyStatus;

/**
 * Names are empty, so the winners panel falls back to shortened addresses, which the tests look
 * for.
 */
const winnersOf = (...wallets: string[]): BiggestWinnersReply => ({
  ok: true,
  winners: wallets.map((wallet, index) => ({
    rank: index + 1,
    wallet,
    name: "",
    eventTitle: "Final",
    pnl: 9,
  })),
});

/**
 * The answers are spread last, so a test that passes its own copy entry replaces the status built
 * here and doesn't merge with it.
 */
function renderPage(config: ConfigPatch = {}, status: Partial<CopyStatus> = {}, answers: Answers = {}) {
  return renderInApp(<CopyTradingPage title="Copy Trading" onNav={vi.fn()} />, {
    config,
    answers: { copy: { status: async () => ({ ...idle, ...status }) }, ...answers },
  });
}

/**
 * The async act lets promises started by a click settle before the next line looks at the page.
 */
const click = (role: string, name: string | RegExp) =>
  act(async () => fireEvent.click(screen.getByRole(role, { name })));
const engineSwitch = () => screen.getByRole<HTMLInputElement>("switch", { name: "Enable copy trading" });
const addressField = () => screen.getByLabelText<HTMLInputElement>("Wallet address");

async function submitAddress(value: string) {
  fireEvent.change(addressField(), { target: { value } });
  await click("button", "Follow");
}

afterEach(cleanup);

// The cases are a new address with spaces and capitals, a known one in capitals, one digit short,
// one digit too many, and the right length with a letter that is no hex digit. The second must be
// recognised although the stored list is in lower case.
it.each([
  [` ${inCapitals(second)} `, "Wallet added.", [first, second]],
  [inCapitals(first), "Already following that wallet.", [first]],
  [second.slice(0, -1), /^Enter a valid 0x… wallet address/, [first]],
  [`${second}b`, /^Enter a valid/, [first]],
  [`0x${"g".repeat(40)}`, /^Enter a valid/, [first]],
])("following the typed address %j", async (typed, toast, wallets) => {
  const { config } = await renderPage({ copyWallets: [first] });
  await submitAddress(typed);
  screen.getByText(toast);
  expect(config().copyWallets).toEqual(wallets);
  // Only the accepted address makes the list longer than one, so the length tells whether the
  // field must be cleared; in the other cases the text stays for correction.
  expect(addressField().value).toBe(wallets.length > 1 ? "" : typed);
});

it("stores each of several quick presses on winners once, and can let one go again", async () => {
  const polydata = { biggestWinners: async () => winnersOf(inCapitals(first), second) };
  const { config } = await renderPage({}, {}, { polydata });
  const buttons = screen.getAllByRole("button", { name: /^Follow 0x/ });
  // Four presses run in one loop with nothing awaited between them, so the second pair can arrive
  // before the page shows the first as followed. Each wallet must still be stored once, the first
  // in lower case.
  await act(async () => {
    for (const button of [...buttons, ...buttons]) fireEvent.click(button);
  });
  expect(config().copyWallets).toEqual([first, second]);
  expect(screen.getAllByText("following")).toHaveLength(2);

  await click("button", "Stop following 0xaaaa…aaaa");
  expect(config().copyWallets).toEqual([second]);
});

it("shows only the winners of the period chosen last", async () => {
  const replies = new Map<string, (reply: BiggestWinnersReply) => void>();
  const biggestWinners = (period: string) =>
    new Promise<BiggestWinnersReply>((resolve) => replies.set(period, resolve));
  await renderPage({}, {}, { polydata: { biggestWinners } });
  await click("tab", "Month");
  await act(async () => replies.get("month")?.(winnersOf(first)));
  // The page starts on week, so this reply comes late, after month was chosen and answered; it
  // must not replace the table.
  await act(async () => replies.get("week")?.(winnersOf(second)));
  expect(screen.getByRole("table").textContent).toContain("#10xaaaa…aaaa");
});

it("follows the winner that stood under the pointer, also when the list has changed since", async () => {
  const biggestWinners = vi.fn(async () => winnersOf(first, second));
  const { host, config } = await renderPage({}, {}, { polydata: { biggestWinners } });
  // Moving the pointer over the table makes the panel hold its order; without this line the new
  // reply could reorder the rows.
  fireEvent.pointerMove(screen.getByRole("table"));
  biggestWinners.mockImplementation(async () => winnersOf(second, first));
  const restarted = { ...defaultBackendInfo, status: "running", startedAt: "2030-01-01T09:00:00Z" } as const;
  await act(async () => host.push("backend", "onInfo", restarted));
  // Proves that the restart caused another request; otherwise the last check could pass merely
  // because the list never changed.
  expect(biggestWinners.mock.calls.length).toBeGreaterThan(1);
  const [button] = within(screen.getByRole("table")).getAllByRole("button", { name: /^Follow/ });
  await act(async () => button?.click());
  expect(config().copyWallets).toEqual([first]);
});

it("asks before starting, and stops at once even while another change is unanswered", async () => {
  const { host, patches } = await renderPage();
  await click("switch", "Enable copy trading");
  await click("button", "Cancel");
  expect(patches).toEqual([]);
  await click("switch", "Enable copy trading");
  await click("button", "Enable copy trading");
  expect(patches).toEqual([{ copyEnabled: true }]);

  // This promise never settles, so the change of sizing mode stays pending. The call to stop must
  // go out all the same and not wait behind it.
  const update = vi.fn(() => new Promise<never>(() => {}));
  host.answers.config = { update };
  await click("button", "% of balance");
  await click("switch", "Enable copy trading");
  expect(update).toHaveBeenLastCalledWith({ copyEnabled: false });
});

// A filled copy stays open after switching off or unfollowing, so a warning is due; a canceled one
// leaves nothing. With null the positions request fails, and the page must warn as if copies were
// open, since it can't know.
it.each<[status: string | null, role: string, name: string, warnings: RegExp[]]>([
  ["filled", "switch", "Enable copy trading", [/copy trading sells none while it is off/]],
  ["filled", "button", "Stop following 0xaaaa…aaaa", [/what only this wallet held/]],
  ["canceled", "switch", "Enable copy trading", []],
  [null, "switch", "Enable copy trading", [/copy trading sells none while it is off/]],
])("says what stays of copies (%s) after a press on the %s “%s”", async (status, role, name, warnings) => {
  const positions = async () => {
    if (status === null) throw new Error("Busy");
    return [{ id: 1, signalSource: "copy", status }] as BotPosition[];
  };
  const config = { copyEnabled: true, copyWallets: [first, second] };
  const { patches } = await renderPage(config, {}, { data: { positions } });
  await click(role, name);
  expect(patches).toHaveLength(1);
  expect(screen.queryAllByText(/stay open/).map(({ textContent }) => textContent)).toEqual(
    warnings.map((warning) => expect.stringMatching(warning)),
  );
});

it("shows a refused change, and keeps the switch and the typed address", async () => {
  const config = { update: () => Promise.reject(new Error("Disk full")) };
  await renderPage({ copyEnabled: true }, {}, { config });
  await click("switch", "Enable copy trading");
  screen.getByText("Disk full");
  expect(engineSwitch().checked).toBe(true);

  await submitAddress(first);
  expect(addressField().value).toBe(first);
  expect(screen.queryByText("Wallet added.")).toBeNull();
});

it.each<[boolean, Partial<CopyStatus>, string, RegExp[]]>([
  [false, { authed: false }, "OFF", []],
  [true, { trading: true }, "LIVE", []],
  [
    true,
    { authed: false, lossLimitHit: true },
    "WAITING",
    [/^Enabled, but no wallet/, /^Daily loss limit hit/],
  ],
])("enabled: %s with the status %j is %s", async (copyEnabled, status, mode, warnings) => {
  // Live mode is set because the panel gives no missing-wallet warning in paper mode. In the first
  // case authed is false as well, but a switched-off engine gives no warning either.
  await renderPage({ copyEnabled, accountMode: "live", copyWallets: [first] }, status);
  screen.getByText(mode);
  expect(
    screen.queryAllByText(/^Enabled, but|^Daily loss limit/).map(({ textContent }) => textContent),
  ).toEqual(warnings.map((warning) => expect.stringMatching(warning)));
});

// The price limit is the stake divided by five contracts: $2.00 / 5 = 40¢, and 1% of $100 cash is
// $1.00, so 20¢. When entries are capped at 40¢, $2.00 is enough at any allowed price and the
// general hint stands.
it.each<[ConfigPatch, string]>([
  [{ copyFixedUsd: 2 }, "$2.00 buys 5 contracts, the exchange's minimum, only up to 40¢"],
  [{ copyFixedUsd: 2, copyEntryMaxCents: 40 }, "Each mirrored entry spends about this much"],
  [
    { copySizingMode: "balance_pct", copyBalancePct: 0.01 },
    "$1.00 buys 5 contracts, the exchange's minimum, only up to 20¢",
  ],
])("says at which prices the size of a copy is enough: %j", async (config, hint) => {
  const account = async () => ({ cashUsd: 100 }) as AccountSnapshot;
  await renderPage(config, {}, { data: { account } });
  screen.getByText(hint);
});

it("dates the result of an engine that is stopped, and claims no missing wallet", async () => {
  const { host } = await renderPage(
    { copyEnabled: true, accountMode: "live", copyWallets: [first] },
    { trading: true, todayPnlUsd: 4 },
  );
  // The new answer would bring the missing-wallet warning if the page took it as current. The
  // $4.00 must come from the reading before the stop.
  host.answers.copy = { status: async () => ({ ...idle, authed: false }) };
  await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "stopped" }));
  screen.getByText("Switched on — waiting for the backend");
  screen.getByText(/^as of/);
  screen.getByText("+$4.00");
  expect(screen.queryByText(/no wallet/)).toBeNull();
});

it("doesn't say that an engine is off that refused the switch", async () => {
  const info = { ...defaultBackendInfo, status: "running", configError: "No" } as const;
  // The config says off while the status still says trading; the page must go by the engine and
  // show LIVE.
  await renderPage({ copyEnabled: false }, { trading: true }, { backend: { info: async () => info } });
  screen.getByText("LIVE");
  screen.getByText(/^Switched off — not confirmed by the backend/);
});

it("counts open copies only, and describes each followed wallet", async () => {
  // Only the first counts: the second is resolved, the third canceled, and the fourth comes from
  // another source.
  const positions = [
    { id: 1, signalSource: "copy", status: "partial" },
    { id: 2, signalSource: "copy", status: "filled", resolved: true },
    { id: 3, signalSource: "copy", status: "canceled" },
    { id: 4, signalSource: "whale", status: "filled" },
  ] as BotPosition[];
  const third = `0x${"c".repeat(40)}`;
  // The first address is in capitals, so matching it to the followed list must ignore case. The
  // third wallet has no entry and reads as still being fetched.
  const wallets = [
    { address: inCapitals(first), short: "Ada", positions: 2, valueUsd: 12.5, error: null },
    { address: second, short: "Bo", positions: 0, valueUsd: 0, error: "Unreadable" },
  ];
  await renderPage(
    { copyWallets: [first, second, third] },
    { wallets, todayPnlUsd: -3.5 },
    { data: { positions: async () => positions } },
  );
  expect(screen.getByRole("region", { name: "Copy trading figures" }).textContent).toBe(
    "Following3Open copies1Today P&L-$3.50",
  );
  const rows = within(screen.getByRole("list", { name: "Followed wallets" })).getAllByRole("listitem");
  expect(rows.map(({ textContent }) => textContent)).toEqual([
    "Ada2 open · $12.50",
    "BoUnreadable",
    "0xcccc…ccccfetching…",
  ]);
});

// Percentages are stored as fractions (2.5 becomes 0.025), and the number of copies is rounded and
// capped (2.5 becomes 3, 500 becomes 200). The daily limit is stored as a negative number
// whichever sign was typed, and the lifetime limits as positive ones.
it.each<[RegExp, string, ConfigPatch]>([
  [/^% of balance per copy/, "2.5", { copyBalancePct: 0.025 }],
  [/^Max open copies/, "500", { copyMaxConcurrent: 200 }],
  [/^Max open copies/, "2.5", { copyMaxConcurrent: 3 }],
  [/^Max daily loss/, "120", { copyDailyLossLimit: -120 }],
  [/^Max daily loss/, "-80", { copyDailyLossLimit: -80 }],
  [/^Lifetime loss limit/, "-80", { copyLifetimeLossLimitPct: 0.8 }],
  [/^Lifetime limit \$/, "-80", { copyLifetimeLossLimitUsd: 80 }],
])("%s stores a typed %s as %j", async (name, value, patch) => {
  const { patches } = await renderPage({ copySizingMode: "balance_pct" });
  const field = screen.getByRole("spinbutton", { name });
  fireEvent.change(field, { target: { value } });
  // Leaving the field ends the edit; one patch is expected, so typing and leaving together must
  // store once.
  await act(async () => fireEvent.blur(field));
  expect(patches).toEqual([patch]);
});
