import { EventEmitter } from "node:events";
import type Electron from "electron";
import { systemUi } from "./systemUi";

interface Menu {
  entries: Electron.MenuItemConstructorOptions[];
}

export const Menu = {
  buildFromTemplate: (entries: Menu["entries"]): Menu => ({ entries }),
  /** A browser has no menu bar to give. */
  setApplicationMenu(): void {},
};

/** The tray icon as a list: its tooltip, then its menu. */
export class Tray extends EventEmitter implements Pick<Electron.Tray, "setToolTip" | "destroy"> {
  static current: Tray | null = null;
  #toolTip = "";
  #menu: Menu = { entries: [] };
  #shownIds = new Set<string>();

  constructor(_image: unknown) {
    super();
    Tray.current = this;
  }

  setToolTip(toolTip: string): void {
    this.#toolTip = toolTip;
    this.#draw([{ label: toolTip, enabled: false }, ...this.#menu.entries]);
  }

  setContextMenu(menu: Menu): void {
    this.#menu = menu;
    this.#draw([{ label: this.#toolTip, enabled: false }, ...menu.entries]);
  }

  destroy(): void {
    this.#draw([]);
    Tray.current = null;
  }

  /** Entries are named after what they say: a press finds its entry even when the menu was just made anew. */
  #draw(entries: Menu["entries"]): void {
    const oldIds = this.#shownIds;
    this.#shownIds = new Set();
    for (const { label, enabled = true, click } of entries) {
      if (!label) continue;
      const id = `tray: ${label}`;
      this.#shownIds.add(id);
      systemUi.show(
        { id, type: "tray", title: label, isDisabled: !enabled },
        click as (() => void) | undefined,
      );
    }
    for (const id of oldIds) if (!this.#shownIds.has(id)) systemUi.remove(id);
  }
}
