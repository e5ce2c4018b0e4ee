import { copyFileSync, linkSync, renameSync, rmSync, statSync, utimesSync } from "node:fs";

/** Copies over an older copy in one step: a full disk or a crash leaves the older one whole. */
export function copyFile(from: string, to: string): void {
  replaceFile(to, (draft) => copyWithTime(from, draft));
}

/** As `copyFile`, for an original that is about to be replaced: its bytes stay, under the new name. */
export function keepFileAs(from: string, to: string): void {
  replaceFile(to, (draft) => {
    try {
      linkSync(from, draft);
    } catch {
      // Some file systems give a file only one name.
      copyWithTime(from, draft);
    }
  });
}

function replaceFile(path: string, make: (draft: string) => void): void {
  const draft = `${path}.tmp`;
  rmSync(draft, { force: true });
  make(draft);
  renameSync(draft, path);
}

/** Of two copies, the one with the newer original holds the newer settings. */
function copyWithTime(from: string, to: string): void {
  const { atime, mtime } = statSync(from);
  copyFileSync(from, to);
  utimesSync(to, atime, mtime);
}
