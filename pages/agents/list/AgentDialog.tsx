/*
 * Turns the list's single dialog state into the matching dialog and connects its answers to the
 * agent actions. Since one value describes the open dialog, two can never be open together, and
 * moving on means replacing that value: picking a template or importing leads into the editor.
 * Confirmed questions close first and then run their actions, while the editor closes after its
 * save. The order of those actions matters when an agent is switched off or deleted.
 */
import { type Dispatch, type ReactNode, type SetStateAction, useState } from "react";
import type { AgentRecord } from "#model/agents/agentRecord";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { AppConfig } from "#model/config/appConfig";
import type { McpStatus } from "#model/engine/mcp";
import { ConfirmDialog, type ConfirmDialogProps } from "#ui/kit/dialogs/ConfirmDialog";
import { Acknowledgement, type AcknowledgementProps } from "#ui/kit/fields/Acknowledgement";
import { formatCount } from "#ui/kit/shortFormatters";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { AgentEditor } from "../editor/AgentEditor";
import { AgentTemplatePicker } from "../editor/AgentTemplatePicker";
import { agentFromTemplate } from "../editor/agentTemplates";
import { AgentConnectModal } from "./AgentConnectModal";
import { AgentImportModal, AgentShareModal } from "./shareModals";
import type { AgentActions } from "./useAgentActions";

/**
 * The kind decides which other fields exist, so the switch below can read them without checks. The
 * count of open positions is taken when the dialog is opened and does not change while it is
 * shown.
 */
export type OpenDialog =
  | { kind: "new" | "import" }
  | { kind: "edit"; agent: AgentRecord; isNew: boolean }
  | { kind: "connect" | "share" | "resetPaper"; agent: AgentRecord }
  | { kind: "switchOff" | "delete"; agent: AgentRecord; openPositions: number };

export interface AgentDialogProps {
  /**
   * Has to be the very object held in the parent's state, because closing compares by reference. A
   * copy would never match, and the dialog would stay open.
   */
  dialog: OpenDialog;
  setDialog: Dispatch<SetStateAction<OpenDialog | null>>;
  config: AppConfig;
  /**
   * While null, the connect dialog still opens, just without the agent's state.
   */
  status: McpStatus | null;
  actions: AgentActions;
}

/** The one dialog that the agent list has open. */
export function AgentDialog({ dialog, setDialog, config, status, actions }: AgentDialogProps) {
  const agents = agentsOfConfig(config);
  // Handed to the template picker's agent and to the import, so that a new agent can get an id not
  // in use yet.
  const takenIds = agents.map(({ id }) => id);
  // By the time a slow save ends, another dialog may be open.
  const onClose = () => setDialog((open) => (open === dialog ? null : open));
  // Replaces the open dialog with the editor. An onClose from the picker or the import that
  // arrives afterwards does nothing, because the state no longer holds their object.
  const editNew = (agent: AgentRecord) => setDialog({ kind: "edit", agent, isNew: true });

  switch (dialog.kind) {
    case "new":
      return (
        <AgentTemplatePicker
          onPick={(template) => editNew(agentFromTemplate(template, takenIds))}
          onClose={onClose}
        />
      );
    // An import is not saved right away: it opens in the editor as a new agent and is stored only
    // when the user saves there.
    case "import":
      return <AgentImportModal taken={takenIds} onImport={editNew} onClose={onClose} />;
    case "edit":
      // The agent's own name is left out of the others, so saving it unchanged does not count as a
      // clash. The save gets the former record, or null for a new agent, and the dialog closes
      // only once the returned promise is fulfilled.
      return (
        <AgentEditor
          agent={dialog.agent}
          isNew={dialog.isNew}
          config={config}
          otherNames={agents.filter(({ id }) => id !== dialog.agent.id).map(({ name }) => name)}
          onSave={(agent) => actions.save(agent, dialog.isNew ? null : dialog.agent).then(onClose)}
          onClose={onClose}
        />
      );
    case "connect":
      return (
        <AgentConnectModal
          agent={dialog.agent}
          st={status?.agents.find(({ id }) => id === dialog.agent.id) ?? null}
          httpEnabled={config.mcpHttpEnabled}
          onClose={onClose}
        />
      );
    case "share":
      return <AgentShareModal agent={dialog.agent} onClose={onClose} />;
    case "resetPaper":
      return (
        <ConfirmDialog
          open
          danger
          title={`Reset ${dialog.agent.name}'s paper account?`}
          confirmLabel="Reset"
          body={[
            "Its paper cash goes back to the starting bankroll, and its paper positions, orders and P&L are wiped. That record is how you judge it before letting it trade live, and its paper daily loss stop counts from it, so the stop starts over too.",
            "Its forecasts, live orders and real positions are not touched.",
          ].join("\n\n")}
          onConfirm={() => {
            // Closes before the reset starts, so the dialog cannot be confirmed twice. The reset
            // then runs on without being awaited.
            onClose();
            void actions.resetPaper(dialog.agent);
          }}
          onClose={onClose}
        />
      );
    case "switchOff":
      return (
        <ClosePaperQuestion
          title={`Switch ${dialog.agent.name} off?`}
          confirmLabel="Switch off"
          openPositions={dialog.openPositions}
          // Off first: closing takes a while, in which a live agent would go on trading real money.
          onConfirm={async (closesPositions) => {
            onClose();
            // Awaited, so the closing of positions starts only after this call has ended.
            await actions.setEnabled(dialog.agent, false);
            if (closesPositions) await actions.closePaperPositions(dialog.agent);
          }}
          onClose={onClose}
        >
          <p>Its token is refused until you switch it back on.</p>
        </ClosePaperQuestion>
      );
    // Starts with the tick set, unlike switching off, because a deleted agent is not coming back
    // to manage its paper positions. The paragraph about real positions appears only at 0 open
    // paper positions; with any open, the tick box already says the same.
    case "delete":
      return (
        <ClosePaperQuestion
          danger
          startsTicked
          title={`Delete ${dialog.agent.name}?`}
          confirmLabel="Delete"
          openPositions={dialog.openPositions}
          onConfirm={async (closesPositions) => {
            onClose();
            if (closesPositions) {
              // Stopped first, so the agent does not open new positions while the old ones are
              // being closed.
              await actions.stop(dialog.agent);
              await actions.closePaperPositions(dialog.agent);
            }
            // Comes last, after the closing has ended, so the agent still exists while its
            // positions are sold. Without the tick this is the only step.
            await actions.remove(dialog.agent);
          }}
          onClose={onClose}
        >
          <p>
            Its token stops working immediately: every client you set up as {dialog.agent.name} is refused
            from now on (remove the entry from those apps when you like). Its forecasts, orders and paper
            fills stay in the records.
          </p>
          {config.autopilotAgentId === dialog.agent.id && (
            <p className="tavrek-warn">
              Autopilot runs as this agent, so Autopilot will be switched off. Pick another agent and switch
              it back on whenever you like.
            </p>
          )}
          {dialog.openPositions === 0 && (
            <p>
              Real (Live) positions it opened are never closed by this — close those yourself if you want them
              gone.
            </p>
          )}
        </ClosePaperQuestion>
      );
  }
}

/**
 * Takes just the texts, the danger style and onClose from the confirmation's props; the body and
 * the open state are set inside.
 */
interface ClosePaperQuestionProps
  extends Pick<ConfirmDialogProps, "title" | "confirmLabel" | "danger" | "onClose"> {
  openPositions: number;
  startsTicked?: boolean;
  /**
   * Receives whether to close the positions as well. It is false when there are none, when the box
   * is unticked or when the backend is not running.
   */
  onConfirm: (closesPositions: boolean) => void;
  children: ReactNode;
}

/** A confirmation that offers to close the agent's paper positions, when it has any. */
function ClosePaperQuestion({
  openPositions,
  startsTicked = false,
  onConfirm,
  children,
  ...dialog
}: ClosePaperQuestionProps) {
  const canClose = useBackendRunning();
  // The initial tick needs open positions. At 0 the box is not rendered, so a tick set here could
  // not be removed, and the caller would stop the agent and close positions for nothing.
  const [isTicked, setIsTicked] = useState(startsTicked && openPositions > 0);
  // The wish and the possibility are kept apart. If the backend stops, the box shows unticked and
  // disabled and the answer is false; when it runs again, the user's tick comes back.
  const closesPositions = isTicked && canClose;
  const body = (
    <div className="tavrek-stack">
      <div>{children}</div>
      {openPositions > 0 && (
        <ClosePaperOption
          count={openPositions}
          checked={closesPositions}
          disabled={!canClose}
          onChange={setIsTicked}
        />
      )}
    </div>
  );
  // The passed props are spread first, so none of them can replace the open state, the body or the
  // wrapped onConfirm.
  return <ConfirmDialog {...dialog} open body={body} onConfirm={() => onConfirm(closesPositions)} />;
}

/**
 * Takes the count out for the text and passes the rest on to the tick box. The children are
 * omitted from the props because the wording is fixed here.
 */
function ClosePaperOption({ count, ...box }: { count: number } & Omit<AcknowledgementProps, "children">) {
  return (
    <Acknowledgement {...box}>
      Also close its {formatCount(count, "open paper position")} (sold at the current bid, imaginary money).
      Otherwise they stay open and settle on their own. Real (Live) positions are never touched by this.
    </Acknowledgement>
  );
}
