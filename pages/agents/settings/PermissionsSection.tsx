/*
 * Renders the permission switches of the agent settings, beside a text that names what no switch
 * here can give. The two switches are plain data: SettingsGrid gets them with the configuration,
 * and an edit goes from the grid straight into `patch`. Whether a switch can be used depends on
 * the agent server being on, with one exception for taking a power back. The component keeps no
 * state, so a switch shows a new value once the changed configuration comes in through the props.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { McpStatus } from "#model/engine/mcp";
import { Card } from "#ui/kit/Card";
import { formatNumber } from "#ui/kit/formatters";
import { Section } from "#ui/kit/Section";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import type { Setting } from "#ui/kit/settings/setting";
import type { PatchConfig } from "../useAgentsData";
import "./agentSettings.css";

export interface PermissionsSectionProps {
  config: AppConfig;
  /**
   * Null while nothing is known of the agent server. The card then has no footer, instead of one
   * that claims a number of tools.
   */
  status: McpStatus | null;
  /**
   * With the function from useAgentsData, the promise settles once the change is stored and the
   * app's state is read again. The server's own sync is not waited for, so the tool count in the
   * footer can follow a moment after the switch.
   */
  patch: PatchConfig;
}

/**
 * Takes the whole configuration so that it can serve as a `disabledWhen` test as it stands. A
 * missing `mcpEnabled` counts as off.
 */
const isServerOff = ({ mcpEnabled }: AppConfig) => !mcpEnabled;

/**
 * In both entries `when: true` ties the question to the value being switched to: turning a power
 * on asks first, turning it off does not. With the server off, whole-account powers that are on
 * stay switchable (true && !true is false), while powers that are off cannot be given (true &&
 * !false is true). The scripts switch looks at the server alone. The hints and questions describe
 * what the engine enforces, so a change of its rules needs a change of wording here.
 */
const permissionSettings: readonly Setting[] = [
  {
    key: "mcpAllowLiveSwitches",
    control: "toggle",
    label: "Whole-account powers",
    hint: "Switching engines on (main, crypto, copy trading, the Perps market maker), arming the crypto schedule for real orders, changing engine settings that spend (sizing, risk limits, copy wallets, Perps quoting), flattening the wallet and the Perps account's live actions.",
    // Autopilot has these powers without the server, so they can be taken back at any time.
    disabledWhen: (config) => isServerOff(config) && !config.mcpAllowLiveSwitches,
    confirm: {
      when: true,
      title: "Give agents whole-account powers?",
      confirmLabel: "Allow",
      danger: true,
      body: [
        "Connected agents can then switch on engines, the crypto schedule and your armed scripts, loosen sizes and limits, flatten your wallet and act on your Perps account, without asking. Engines follow their own settings, not the caps here. Only you arm scripts.",
        "Every change is logged below. You can switch this off at any time; an agent cannot switch it back on.",
      ].join("\n\n"),
    },
  },
  {
    key: "mcpScriptsEnabled",
    control: "toggle",
    label: "Write and run strategy scripts",
    hint: "Agents can write scripts and backtest them. A script an agent writes or changes is saved switched off, in shadow, until you read it and enable it on the Scripts page. Only you can arm a script for real orders.",
    disabledWhen: isServerOff,
    confirm: {
      when: true,
      title: "Let agents write and run code on this computer?",
      confirmLabel: "Allow scripts",
      danger: true,
      body: [
        "A connected agent will be able to write strategy scripts and run them in backtests on this computer, as your user account.",
        "Agent scripts are checked before they run (plain calculation only: no files, no network, no other programs), and backtests run in a separate process on a copy of your recorded data. These checks lower the risk without removing it: an agent that reads a prompt injection could still try to misuse this.",
        "A script an agent writes or changes does not run in the engine, not even in shadow, until you read its code and enable it on the Scripts page. Only you can arm a script for real orders.",
      ].join("\n\n"),
    },
  },
];

/**
 * Both settings are toggles, so `patch` is handed over without the check for negative amounts that
 * TradingSection puts before its caps. The warning and the list on the right are fixed text and
 * follow no setting.
 */
export function PermissionsSection({ config, status, patch }: PermissionsSectionProps) {
  return (
    <Section
      title="Permissions"
      description="Everything beyond an agent's own orders is a separate switch. Both off by default. Switching engines and signal sources OFF is always allowed; switching a guard off is not."
    >
      <Card
        footer={
          status &&
          `A connected client sees ${formatNumber(status.toolCount)} tools. Reconnect your client after changing these so it sees the new behaviour.`
        }
      >
        <div className="tavrek-agents-split is-uneven">
          <div>
            <SettingsGrid settings={permissionSettings} config={config} write={patch} />
            <p className="tavrek-scripts-warning tavrek-hint tavrek-warn">
              Agent scripts are limited to plain calculation: a short list of maths, date and text modules; no
              files, no network, no other programs. An agent's backtest runs in a separate process on a copy
              of your recorded data. These are checks, not a sandbox: the code runs as your user account, and
              a script you approve runs inside the engine, which holds your wallet key. Switch this on only
              for an agent you trust. Autopilot never gets it.
            </p>
          </div>
          <div className="tavrek-agents-pane tavrek-hint">
            <b className="tavrek-ink">Never available to an agent, whatever is switched on:</b>
            <p>
              Switching the app between Paper and Live, or refilling a paper bankroll. Your wallet key and
              your Polymarket API credentials. AI keys and bot tokens. Its own permissions, caps and rails.
              Remote control. The network.
            </p>
            <p>
              An agent reads text that other people wrote, and a prompt injection must not be able to reach
              any of these. The one exception is the scripts permission, which is why it is off until you turn
              it on.
            </p>
          </div>
        </div>
      </Card>
    </Section>
  );
}
