/*
 * Gathers the handlers for AI agents and remote control under the group names by which they are
 * requested. The remote handlers are built by engineCall, which pairs an engine method with the
 * reply to give when the engine is down. A name added to AgentGroup without a matching group fails
 * to compile.
 */
import { remoteDown } from "../engineDown/agents";
import { agentServerHandlers } from "./agentServerHandlers";
import { aiHandlers } from "./aiHandlers";
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";
import { mcpClientHandlers } from "./mcpClientHandlers";

type AgentGroup = "ai" | "autopilot" | "mcp" | "remote";

/** AI agents, AI providers, Autopilot and the chat bots that control the engine from afar. */
export const agentHandlers = {
  ...aiHandlers,
  mcp: { ...agentServerHandlers, ...mcpClientHandlers },
  remote: {
    status: engineCall({ method: "remoteStatus", whenDown: remoteDown.status }),
    setToken: engineCall({
      method: "remoteSetToken",
      // The value is the whole parameter of the engine method, not wrapped in an object.
      params: (token) => token,
      // engineCall expects a function, and this reply is a constant, unlike the status reply,
      // which is passed as it is.
      whenDown: () => remoteDown.setToken,
    }),
    pairCode: engineCall({
      method: "remotePairCode",
      params: (bot) => bot,
      whenDown: () => remoteDown.pairCode,
    }),
    addPaired: engineCall({
      method: "remoteAddPaired",
      params: (account) => account,
      whenDown: () => remoteDown.addPaired,
    }),
    unpair: engineCall({
      method: "remoteUnpair",
      params: (account) => account,
      whenDown: () => remoteDown.unpair,
    }),
    sync: engineCall({ method: "remoteSync", whenDown: remoteDown.sync }),
    test: engineCall({ method: "remoteTest", whenDown: () => remoteDown.test }),
  },
} satisfies { [G in AgentGroup]: GroupHandlers<G> };
