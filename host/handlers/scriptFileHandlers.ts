/*
 * Moves scripts between the application and files that the user picks. Both exports end in
 * `saveWithDialog`, which asks for the place and writes there; the import opens a dialog of its
 * own and returns the decoded text without storing it. Cancelling gives a failed result with the
 * message "canceled" and throws nothing.
 */
import { readFile } from "node:fs/promises";
import { dialog } from "electron";
import { failResult, okResult } from "#model/results/resultEnvelope";
import type { GroupHandlers } from "./handlerTable";
import { plainFileName, saveWithDialog } from "./saveWithDialog";

const BASE_NAME_MAX = 60;
/** UTF-16 units. */
const SCRIPT_LENGTH_MAX = 128 * 1024;

/** The requests about scripts that end in a file of the user's. */
export const scriptFileHandlers: Pick<
  GroupHandlers<"scripts">,
  "exportFile" | "importFile" | "exportPack"
> = {
  // The length limit applies before ".py" is added, so the offered name has at most 63 characters.
  // An empty name becomes "strategy.py".
  exportFile: ({ window }, name, code) =>
    saveWithDialog(
      window,
      {
        title: "Export strategy script",
        folder: "documents",
        fileName: `${plainFileName(name || "strategy", BASE_NAME_MAX)}.py`,
        typeName: "Python script",
      },
      code,
    ),

  async importFile({ window }) {
    const options = {
      title: "Import strategy script",
      properties: ["openFile" as const],
      filters: [{ name: "Python script", extensions: ["py", "txt"] }],
    };
    const { canceled, filePaths } = await (window
      ? dialog.showOpenDialog(window, options)
      : dialog.showOpenDialog(options));
    const [path] = filePaths;
    if (canceled || !path) return failResult("canceled");
    try {
      // Unlike `readFile`, the decoder drops a byte order mark, which would hide the script's first line, and throws
      // where other encodings would be garbled.
      const text = new TextDecoder("utf-8", { fatal: true }).decode(await readFile(path));
      // The length is taken after decoding, so letters that need several bytes in the file count
      // by their UTF-16 units.
      return text.length > SCRIPT_LENGTH_MAX ? failResult("Script exceeds 128KB") : okResult(text);
    } catch (error) {
      // A file that can't be read and one that isn't UTF-8 both end here, with the error's own
      // message.
      return failResult((error as Error).message || "Could not read that file");
    }
  },

  async exportPack({ engine, window }) {
    if (!engine.isRunning()) return failResult("Engine not running");
    // The text is fetched before the dialog opens, so the user isn't asked for a place when there
    // is nothing to save.
    const { text } = await engine.request("scriptContextPack", {});
    if (!text) return failResult("Context pack generation failed");
    return saveWithDialog(
      window,
      {
        title: "Save AI context pack",
        folder: "documents",
        fileName: "tavrek-ai-context-pack.txt",
        typeName: "Text file",
      },
      text,
    );
  },
};
