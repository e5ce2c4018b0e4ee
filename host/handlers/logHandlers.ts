/*
 * Lets a page read and clear the app's log ring and open the folder of log files.
 */
import { existsSync } from "node:fs";
import { join } from "node:path";
import { app, shell } from "electron";
import { okResult } from "#model/results/resultEnvelope";
import type { GroupHandlers } from "./handlerTable";

export const logHandlers = {
  logs: {
    tail: ({ logs }, count) => logs.tail(count),
    clear({ logs }) {
      logs.clear();
      return okResult();
    },
    async openFolder() {
      const folder = join(app.getPath("userData"), "logs");
      // A missing folder gives `false`, so nothing opens and nothing fails. `openPath` reports
      // trouble as a text instead of rejecting, hence the throw below.
      const problem = existsSync(folder) && (await shell.openPath(folder));
      if (problem) throw new Error(`Could not open ${folder}: ${problem}`);
    },
  },
} satisfies { logs: GroupHandlers<"logs"> };
