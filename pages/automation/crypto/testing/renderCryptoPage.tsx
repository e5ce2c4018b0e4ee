/*
 * Renders the crypto page for a test against a fake engine and hands back that engine's mocks with
 * the result of renderInApp. Partial series and status are filled up with defaults, and the stored
 * page mode is written before rendering.
 */
import { act, cleanup, screen } from "@testing-library/react";
import { onTestFinished, vi } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { BackendInfo } from "#model/engine/backendInfo";
import type { CryptoBacktestResult } from "#model/engine/backtests";
import type { Crypto15mSnapshot, Crypto15mStatus, CryptoSeries } from "#model/engine/crypto";
import { setGlassQuality } from "#ui/glass/glassState";
import type { Answers } from "#ui/shell/testing/fakeBridge";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { Crypto15mPage } from "../Crypto15mPage";

interface Setup {
  config?: ConfigPatch;
  backend?: Partial<BackendInfo>;
  answers?: Answers;
  series?: Partial<CryptoSeries>[];
  status?: Partial<Crypto15mStatus>;
  /** What the page finds stored as its mode. */
  pageMode?: string;
}

/** The page on an engine that reports only what the test names. */
export async function renderCryptoPage({ series = [], status, pageMode = "", answers, ...app }: Setup = {}) {
  setGlassQuality("frost");
  // Written on each call, so a mode stored by an earlier test does not carry over.
  localStorage.setItem("c15UiMode", pageMode);
  onTestFinished(cleanup);
  // The index keeps series names distinct: two empty entries become series-0 and series-1. Fields
  // given by the test win over these defaults.
  const assets = series.map((one, index) => ({ series: `series-${index}`, asset: "BTC", ...one }));
  const engine = {
    snapshot: vi.fn(async () => ({ assets }) as Crypto15mSnapshot),
    status: vi.fn(async () => ({ authed: true, open: [], recent: [], ...status }) as Crypto15mStatus),
    backtest: vi.fn(async (): Promise<CryptoBacktestResult | null> => null),
  };
  // A crypto15m entry in answers replaces the whole fake, and the returned mocks then record
  // nothing.
  return {
    engine,
    ...(await renderInApp(<Crypto15mPage />, { ...app, answers: { crypto15m: engine, ...answers } })),
  };
}

export const click = (name: string | RegExp, role = "button") =>
  act(async () => screen.getByRole(role, { name }).click());

export const pageText = () => document.body.textContent;
