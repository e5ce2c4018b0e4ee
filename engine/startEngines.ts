import { startAgents } from "./agents/startAgents";
import { createAutopilot } from "./ai/autopilot";
import { createCopyEngine } from "./automation/copying/copyEngine";
import { createCryptoEngine } from "./automation/crypto/cryptoEngine";
import { writeCryptoPast } from "./automation/crypto/writeCryptoPast";
import { createPerpsEngine } from "./automation/perps/perpsEngine";
import { writePerpsPast } from "./automation/perps/writePerpsPast";
import { createScriptEngine } from "./automation/scripts/scriptEngine";
import { writeScriptPast } from "./automation/scripts/writeScriptPast";
import { startAccountFeed } from "./bot/accountFeed";
import { createRunLog } from "./bot/botRuns";
import { createDailyStops } from "./bot/dailyStops";
import { createEquitySeries } from "./bot/equitySeries";
import { createMainEngine } from "./bot/mainEngine";
import { writePast } from "./bot/writePast";
import { createStandingInstructions } from "./orders/standingInstructions";
import { writeTradingPast } from "./orders/writeTradingPast";
import { createChatBots } from "./remote/chatBots";
import type { World } from "./world/world";

/** A month of trading by hand, by the engines and by scripts, in the order in which it is written. */
const pasts = [writeTradingPast, writeCryptoPast, writePerpsPast, writeScriptPast, writePast];

/** Whatever acts by itself or joins in deletions, in the order in which it starts. */
const engines: ((world: World) => unknown)[] = [
  createRunLog,
  createEquitySeries,
  createDailyStops,
  createMainEngine,
  startManualTrading,
  createCryptoEngine,
  createPerpsEngine,
  createCopyEngine,
  createScriptEngine,
  startAgents,
  createAutopilot,
  createChatBots,
  startAccountFeed,
];

export function startEngines(world: World): void {
  // They would act on an account that isn't the user's.
  if (!world.saved.isReadable) return;
  // Decided by the whole folder, so that no single lost file has the past written a second time.
  if (world.saved.isFirstStart && world.past.from < world.past.to) {
    for (const write of pasts) write(world);
  }
  for (const create of engines) world.part(create);
}

/** What goes on in the user's own trading without a request. */
function startManualTrading(world: World): void {
  world.part(createStandingInstructions);
  world.onConfig(() => applyBankroll(world));
  world.onDelete(() => ({ orders: world.exchange.clearFinished("wallet") }));
}

/** A new starting balance moves the cash by the difference, so that what was won or lost stays as it is. */
function applyBankroll({ ledger, config }: World): void {
  const paper = ledger.account("paper");
  const differenceUsd = config.terminalPaperBankrollUsd - paper.totals().depositedUsd;
  if (differenceUsd !== 0) paper.deposit(differenceUsd);
}
