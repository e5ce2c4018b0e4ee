// @vitest-environment happy-dom
import { act, cleanup, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { Crypto15mStatus } from "#model/engine/crypto";
import { engineReports } from "#model/engine/engineState";
import type { AccountSnapshot } from "#model/engine/ledger";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { EngineSwitch } from "./EngineSwitch";

/**
 * Each title differs from the others, so finding one on the screen tells which state the row is
 * in.
 */
const texts = {
  label: "Enable it",
  live: { title: "Placing orders." },
  off: { title: "Only watching." },
  notConnected: { title: "Connect a wallet." },
  enableQuestion: { title: "Enable it?", confirmLabel: "Enable" },
};

interface SwitchProps {
  isEnabled: boolean;
  isBusy: boolean;
  onSwitch: () => void;
}

/**
 * Reads the status through `useEngineData`, so a test steers the switch by the answers it gives
 * for `crypto15m.status`.
 */
function Switch(props: SwitchProps) {
  const reading = useEngineData(["status"], () => window.tavrek.crypto15m.status());
  return <EngineSwitch {...props} texts={texts} reading={reading} readReport={engineReports.crypto} />;
}

afterEach(cleanup);

// Enabled, a click asks for `false`, which skips the question and gives `[[false]]`. Not enabled,
// `isBusy && !isEnabled` disables the switch, so the click leaves no call. In neither case does a
// dialog open.
it.each([
  [true, [[false]]],
  [false, []],
])("while the page is busy, only stops go through (enabled: %s)", async (isEnabled, calls) => {
  const onSwitch = vi.fn();
  await renderInApp(<Switch isEnabled={isEnabled} isBusy onSwitch={onSwitch} />);
  await act(async () => screen.getByRole("switch").click());
  expect(onSwitch.mock.calls).toEqual(calls);
  expect(screen.queryByRole("dialog")).toBeNull();
});

it("asks the engine again after a change of the settings, and shows what it reports then", async () => {
  const status = vi.fn(async () => ({ trading: true, authed: true }) as Crypto15mStatus);
  await renderInApp(<Switch isEnabled isBusy={false} onSwitch={vi.fn()} />, {
    config: { accountMode: "live" },
    answers: { crypto15m: { status } },
  });
  screen.getByText("Placing orders.");
  // The new answer must be in place before the settings change, because that change is what makes
  // `useEngineState` ask again.
  status.mockResolvedValue({ trading: false, authed: true, idleReason: "no coin" } as Crypto15mStatus);
  await act(() => window.tavrek.config.update({ crypto15mOrderSize: 6 }));
  screen.getByText("Enabled — no coin.");
});

// The first two rows differ only in `balanceSyncing`: $1 raises the doubt when settled, but not
// while it syncs. The third shows that zero with a zero baseline isn't taken for an empty account.
it.each([
  [{ totalUsd: 1, sessionBaselineUsd: 50 }, /minimum of 5 contracts/],
  [{ totalUsd: 1, sessionBaselineUsd: 50, balanceSyncing: true }, texts.live.title],
  [{ totalUsd: 0, sessionBaselineUsd: 0 }, texts.live.title],
])("doubts an engine that trades only by a balance that is certain: %j", async (account, title) => {
  await renderInApp(<Switch isEnabled isBusy={false} onSwitch={vi.fn()} />, {
    config: { accountMode: "live" },
    answers: {
      crypto15m: { status: async () => ({ trading: true, authed: true }) as Crypto15mStatus },
      data: { account: async () => account as AccountSnapshot },
    },
  });
  // `getByText` throws when nothing matches, so this line is the assertion.
  screen.getByText(title);
});
