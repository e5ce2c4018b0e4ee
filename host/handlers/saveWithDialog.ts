import { writeFile } from "node:fs/promises";
import { extname, join } from "node:path";
import { app, type BrowserWindow, dialog, shell } from "electron";
import { failResult, okResult, type ResultEnvelope } from "#model/results/resultEnvelope";

interface FileOffer {
  /** Of the dialog. */
  title: string;
  folder: "documents" | "videos";
  /** With its extension, the only one that the dialog offers. */
  fileName: string;
  typeName: string;
}

/** Lets the user choose where a file goes, writes it there and shows it in the file manager. */
export async function saveWithDialog(
  window: BrowserWindow | null,
  { title, folder, fileName, typeName }: FileOffer,
  content: string | Uint8Array,
): Promise<ResultEnvelope<string>> {
  const options = {
    title,
    defaultPath: join(app.getPath(folder), fileName),
    filters: [{ name: typeName, extensions: [extname(fileName).slice(1)] }],
  };
  const { canceled, filePath } = await (window
    ? dialog.showSaveDialog(window, options)
    : dialog.showSaveDialog(options));
  if (canceled || !filePath) return failResult("canceled");
  await writeFile(filePath, content);
  shell.showItemInFolder(filePath);
  return okResult(filePath);
}

/** Keeps ASCII letters, digits, "_", "." and "-", and turns every stretch of others into one "-". */
export function plainFileName(name: string, maxLength: number): string {
  return name.replace(/[^\w.-]+/g, "-").slice(0, maxLength);
}
