import { agentServerHandlers } from "./agentServerHandlers";
import { aiHandlers } from "./aiHandlers";
import { copyHandlers } from "./copyHandlers";
import { cryptoHandlers } from "./cryptoHandlers";
import { dataHandlers } from "./dataHandlers";
import { perpsHandlers } from "./perpsHandlers";
import { remoteHandlers } from "./remoteHandlers";
import { scriptHandlers } from "./scriptHandlers";
import { terminalHandlers } from "./terminalHandlers";
import { tradingHandlers } from "./tradingHandlers";

/** Answers what mostly goes on to the engine. */
export const engineHandlers = {
  ...tradingHandlers,
  ...dataHandlers,
  ...terminalHandlers,
  ...cryptoHandlers,
  ...perpsHandlers,
  ...copyHandlers,
  ...scriptHandlers,
  ...agentServerHandlers,
  ...aiHandlers,
  ...remoteHandlers,
};
