/*
 * Fetches a text that describes the script interface to an AI chat, offers it for copying or
 * export, and turns the pasted answer into a script. The pack is requested through the bridge when
 * the dialog is first opened, and the buttons that need it stay disabled until it has arrived. The
 * reply takes the other direction: code is extracted from it and handed to the parent, which does
 * the saving and reports back whether it worked. Only then is the reply cleared and the dialog
 * closed.
 */
import { Copy, Download, X } from "lucide-react";
import { useEffect, useState } from "react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { LabeledControl } from "#ui/kit/fields/FormField";
import { TextArea } from "#ui/kit/fields/TextArea";
import { IconButton } from "#ui/kit/IconButton";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useCopy } from "#ui/kit/useCopy";
import { CodeBlock } from "./CodeBlock";
import { chosenFile, extractCode } from "./scriptRules";

interface ContextPackDialogProps {
  isImporting: boolean;
  /** Resolves to whether the script was saved. */
  onImport: (code: string) => Promise<boolean>;
  isOpen: boolean;
  onClose: () => void;
}

/**
 * In characters. It limits just the preview; copying uses the whole pack.
 */
const PREVIEW_LENGTH = 2500;

/** Hands an AI chat all it needs to write a script, and imports its reply. Pack and reply outlast a closing. */
export function ContextPackDialog({ isImporting, onImport, isOpen, onClose }: ContextPackDialogProps) {
  // Null means not loaded yet, and that one value controls the button label, the disabled state
  // and the preview.
  const [pack, setPack] = useState<string | null>(null);
  const [reply, setReply] = useState("");
  const toast = useToast();
  const { run } = useAction();
  const copy = useCopy();

  // Waits for the first opening, so a dialog that is never used costs no request. Once the pack is
  // set, later openings reuse it. After a failed request it is still null, and opening the dialog
  // again makes another attempt.
  useEffect(() => {
    if (isOpen && pack === null)
      void run(() => tavrek.scripts.contextPack(), { onSuccess: ({ text }) => setPack(String(text)) });
  }, [isOpen, pack, run]);

  const copyContextPack = () => copy(pack ?? "", "Context pack copied — paste it into any AI chat.");
  // The success toast depends on what chosenFile makes of the reply, so an export that yields no
  // file shows no claim of having been saved.
  const exportPack = async () => {
    if (chosenFile(await tavrek.scripts.exportPack(), "Export failed"))
      toast.success("Saved — the file window should pop up.");
  };
  // A reply without extractable code, or an import that was not saved, ends here with the dialog
  // open and the text in place, so the user can correct it and try again.
  const importAiReply = async () => {
    const code = extractCode(reply);
    if (!code || !(await onImport(`${code}\n`))) return;
    // The next one may have been pasted meanwhile.
    setReply((newest) => (newest === reply ? "" : newest));
    onClose();
  };

  // Stands below all hooks, since React needs the same hooks in the same order on each render.
  // Returning null keeps the component mounted, and with it the pack and the reply.
  if (!isOpen) return null;
  return (
    <DialogLayer label="AI Context Pack" maxWidth={720} isRoomy onBackdropPress={onClose} onEscape={onClose}>
      <div className="tavrek-stack script-pack">
        <header className="tavrek-dialog-head">
          <h2>AI Context Pack</h2>
          <IconButton icon={X} label="Close" onClick={onClose} />
        </header>
        <ol>
          <li>Copy the pack.</li>
          <li>Paste it into any AI chat (ChatGPT, Claude, Gemini…) and describe the strategy you want.</li>
          <li>Paste the AI's reply below: it is imported, validated and ready to backtest.</li>
        </ol>
        <p className="tavrek-hint">
          The pack holds the live script interface, field docs, safety rails and your actual recorded-data
          inventory.
        </p>
        <div className="script-pack-actions">
          <GlassButton variant="primary" icon={Copy} disabled={pack === null} onClick={copyContextPack}>
            {pack === null ? "Generating…" : "Copy context pack"}
          </GlassButton>
          <GlassButton
            icon={Download}
            title="Save the full pack as a .txt (handy for AI apps that take file uploads)"
            disabled={pack === null}
            {...ignoreRepeats}
            onClick={() => run(exportPack)}
          >
            Export .txt
          </GlassButton>
          {pack !== null && (
            <span className="tavrek-hint tavrek-win">
              {Math.round(pack.length / 1000)}k chars, built from your live config + data
            </span>
          )}
        </div>
        <CodeBlock label="Preview of the pack" size="small">
          {pack === null
            ? "Building the pack from your config, sandbox and recorded data…"
            : `${pack.slice(0, PREVIEW_LENGTH)}\n…`}
        </CodeBlock>
        <LabeledControl label="Paste the AI's reply">
          <TextArea
            isCode
            rows={5}
            value={reply}
            placeholder="Paste the AI response here (the ```python block is extracted automatically)…"
            onChange={setReply}
          />
        </LabeledControl>
      </div>
      <div className="tavrek-actions">
        <GlassButton disabled={isImporting || reply.trim() === ""} onClick={importAiReply}>
          Import as script
        </GlassButton>
      </div>
    </DialogLayer>
  );
}
