/*
 * Answers what pages ask of the application itself: its version and data folder, opening things
 * outside, saving a recorded video and deleting the engine's records. Saving checks the bytes,
 * builds a file name and leaves the rest to `saveWithDialog`. Both deletions share one row for
 * `engineCall`, made by `deleteRows`, and answer with the number of rows that went.
 */
import { app, shell } from "electron";
import { EngineError } from "#model/engine/engineError";
import type { DeletedRows } from "#model/engine/ledger";
import { failResult, okResult, type ResultEnvelope } from "#model/results/resultEnvelope";
import { errorText } from "#model/values/errorText";
import { openWebOrMailAddress } from "../desktopShell/openExternal";
import { engineCall } from "./engineCall";
import type { GroupHandlers, Handler } from "./handlerTable";
import { plainFileName, saveWithDialog } from "./saveWithDialog";

/**
 * 1,073,741,824 bytes; a recording of exactly this size still passes, as the check below refuses
 * only what is larger.
 */
const VIDEO_MAX_BYTES = 1024 ** 3;
const VIDEO_NAME_MAX = 80;

const videoTypeNames = { mp4: "MP4 video", webm: "WebM video" };

/** `state` and `window` answer for the two members that pages also find in their groups. */
export type AnsweredElsewhere = "markOnboardingSeen" | "isVisible";

export const appHandlers = {
  app: {
    version: () => app.getVersion(),
    getUserDataPath: () => app.getPath("userData"),
    openExternal: (_host, address) => openWebOrMailAddress(address),
    showItemInFolder: (_host, path) => shell.showItemInFolder(path),
    saveVideo: ({ window }, { bytes, ext, name }) => {
      // The declared type doesn't bind what a page really sends, hence the check at run time. Both
      // checks come before the dialog, so the user isn't asked for a place for something that
      // can't be saved.
      if (!(bytes instanceof Uint8Array) || bytes.length === 0) return failResult("Nothing was recorded.");
      if (bytes.length > VIDEO_MAX_BYTES) return failResult("The recording is over 1 GB.");
      // Whatever isn't exactly "mp4" counts as WebM, so the page's own text never ends up as the
      // extension.
      const type = ext === "mp4" ? "mp4" : "webm";
      // `||` gives the standard name to an empty text as well as to a missing one.
      const baseName = plainFileName(String(name || "tavrek-wendrel-trailer"), VIDEO_NAME_MAX);
      const offer = {
        title: "Save the trailer",
        folder: "videos",
        fileName: `${baseName}.${type}`,
        typeName: videoTypeNames[type],
      } as const;
      return saveWithDialog(window, offer, bytes);
    },
    factoryReset: deleteRows("factoryReset", ""),
    clearHistory: deleteRows("clearHistory", " of history"),
  },
} satisfies { app: GroupHandlers<"app", AnsweredElsewhere> };

function deleteRows(
  method: "factoryReset" | "clearHistory",
  ofWhat: string,
): Handler<[], ResultEnvelope<DeletedRows>> {
  return engineCall<typeof method, ResultEnvelope<DeletedRows>>({
    method,
    whenDown: () => failResult("Backend not running"),
    // `ofWhat` brings its own leading blank: 5 rows give "Cleared 5 row(s)" or "Cleared 5 row(s)
    // of history".
    answer: (reply) => okResult(reply, `Cleared ${countRows(reply)} row(s)${ofWhat}`),
    onError: (error) => {
      // Without the engine's word the records may be gone all the same.
      if (!(error instanceof EngineError)) throw error;
      return failResult(errorText(error));
    },
  });
}

/** Engines of any age answer here, so a count may be a text or no number at all. */
function countRows(reply: DeletedRows): number {
  // `|| 0` catches the NaN of a count that is no number, which would otherwise spoil the whole
  // sum: 3, "2" and "a" give 5. A reply of null, or one without `deleted`, gives 0.
  return Object.values(reply?.deleted ?? {}).reduce((sum, count) => sum + (Number(count) || 0), 0);
}
