/*
 * Tells the user what an agent can reach, which limits hold it, how paper differs from live, and
 * which data goes to an AI provider. The text is fixed and reads no settings, so it has to be
 * changed by hand whenever a rule that it describes changes.
 */
import { Card } from "#ui/kit/Card";
import "./agentsPage.css";

/**
 * Without props or state it says the same in Paper and in Live, and names no amounts that the user
 * has set. Just the paragraph about the AI provider has the style of a warning.
 */
export function AgentsDisclosure() {
  return (
    <Card className="tavrek-section" header="Read this before letting an AI trade">
      <div className="tavrek-card-body tavrek-agents-disclosure tavrek-hint">
        <p>
          The app runs a local MCP server. An AI client on this computer connects to it and gets tools for
          market data, your account, paper trading, backtests and strategy scripts. It listens on 127.0.0.1
          only, every agent has its own token, and requests from web pages are refused.
        </p>
        <p>
          An agent must record a forecast before every buy, and the order is refused unless that forecast
          beats the price by your minimum edge after Polymarket's fee. Each agent has its own per-order,
          daily-spend, loss-stop and position caps on top of the global ones, and live orders wait for your
          approval by default. An agent can only sell or cancel what its own orders filled, never your
          positions. Exits are never capped.
        </p>
        <p>
          Paper fills against the real order book with imaginary money, in each agent's own paper account.
          Live spends your USDC. A liquid market's price is already a strong forecast, a language model can be
          confidently wrong, and market text can carry instructions meant for the model. The scoreboard is
          your evidence.
        </p>
        <p className="tavrek-warn">
          What the agent reads (markets, your positions, balances and orders) goes to its AI provider, such as
          Anthropic, OpenAI or Cursor. Everything else in the app stays on this machine.
        </p>
      </div>
    </Card>
  );
}
