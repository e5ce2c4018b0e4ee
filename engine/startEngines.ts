import { startAgents } from "./agents/startAgents";
import { createAutopilot } from "./ai/autopilot";
import { startAutomation } from "./automation/startAutomation";
import { writeAutomationPast } from "./automation/writeAutomationPast";
import { createAmbientLog } from "./bot/ambientLog";
import { createEquitySeries } from "./bot/equitySeries";
import { createMainEngine } from "./bot/mainEngine";
import { writePast } from "./bot/writePast";
import { startHandTrading } from "./orders/startHandTrading";
import { writeTradingPast } from "./orders/writeTradingPast";
import { createChatBots } from "./remote/chatBots";
import type { World } from "./world/world";

/** Whatever acts by itself or joins in deletions, in the order in which it starts. */
const engines: ((world: World) => unknown)[] = [
  createEquitySeries,
  createMainEngine,
  createAmbientLog,
  startHandTrading,
  startAutomation,
  startAgents,
  createAutopilot,
  createChatBots,
];

export function startEngines(world: World): void {
  const history = world.saved.section("history", { isWritten: false });
  if (!history.value.isWritten) {
    if (world.past.from < world.past.to) {
      writeTradingPast(world);
      writeAutomationPast(world);
      writePast(world);
    }
    history.save({ isWritten: true });
  }
  for (const create of engines) world.part(create);
}
