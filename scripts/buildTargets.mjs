/**
 * @typedef {object} BuildTarget
 * @property {string} entry
 * @property {string} output
 * @property {"node" | "page" | "site"} kind A program, a script that a page is given, or the pages themselves.
 * @property {string[]} [folders] Whose code it holds besides the entry's folder and `SHARED_INPUTS`.
 */

/** What every target is built from. */
export const SHARED_INPUTS = [
  "model",
  "package.json",
  "package-lock.json",
  "scripts/buildTargets.mjs",
  "scripts/buildTarget.mjs",
];

/**
 * Everything that is built, by its name in messages. The stand-in for Electron lies where Node looks for the
 * package "electron"; Electron's own runtime puts its built-in module there instead.
 *
 * @type {Record<string, BuildTarget>}
 */
export const buildTargets = {
  host: { kind: "node", entry: "host/main.ts", output: "build/host/main.cjs" },
  bridge: { kind: "page", entry: "bridge/preload.ts", output: "build/host/preload.cjs" },
  desktop: { kind: "node", entry: "desktop/electron.ts", output: "build/node_modules/electron/index.js" },
  "page script": {
    kind: "page",
    entry: "desktop/page/main.ts",
    output: "build/node_modules/electron/page.js",
  },
  engine: { kind: "node", entry: "engine/main.ts", output: "build/engine/main.mjs" },
  pages: {
    kind: "site",
    entry: "pages/index.html",
    output: "build/dist/index.html",
    folders: ["ui", "views"],
  },
};
