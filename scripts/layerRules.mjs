import { posix } from "node:path";

const THEME = "ui/theme";
const WIDGET_PACKAGES = ["react", "react-dom", "lucide-react"];

/**
 * What the files of a folder may import besides their own; the first row that fits holds. Imports point one way, so
 * that host and pages meet only in the model. Tests and tools may import everything.
 *
 * @type {Record<string, { folders: string[], packages: string[] }>}
 */
const layers = {
  model: { folders: [], packages: [] },
  host: { folders: ["model"], packages: ["node:", "electron", "smol-toml"] },
  bridge: { folders: ["model"], packages: ["electron"] },
  desktop: { folders: ["model"], packages: ["node:", "electron", "ws"] },
  engine: { folders: ["model"], packages: ["node:", "@lezer", "@micropython"] },
  "ui/bridge.ts": { folders: ["model"], packages: [] },
  "ui/state": { folders: [], packages: ["react"] },
  "ui/glass": { folders: ["model", "ui/state"], packages: WIDGET_PACKAGES },
  "ui/kit": {
    folders: ["model", "ui/state", "ui/glass", "ui/bridge"],
    packages: [...WIDGET_PACKAGES, "uplot"],
  },
  "ui/shell": {
    folders: ["model", "ui/state", "ui/glass", "ui/kit", "ui/bridge"],
    packages: WIDGET_PACKAGES,
  },
  pages: { folders: ["model", "ui"], packages: [...WIDGET_PACKAGES, "@codemirror", "@lezer/highlight"] },
  views: { folders: ["model", "ui"], packages: [...WIDGET_PACKAGES, "three"] },
};

/** @type {Record<string, string>} */
const exceptions = { "pages/pageTable.ts": "views/hub" };

/** @param {string} path */
export function isProductCode(path) {
  return (
    /\.tsx?$/.test(path) && !/\.test\.tsx?$|\/testing\//.test(path) && !/^(e2e|bench|scripts)\//.test(path)
  );
}

/**
 * @param {string} file Its path from the project's root.
 * @param {string} source
 * @returns {string[]} A sentence for each import that breaks a rule.
 */
export function findWrongImports(file, source) {
  const layer = Object.entries(layers).find(([folder]) => liesIn(file, folder));
  if (!layer) return [`${file} lies in no layer`];
  const [home, { folders, packages }] = layer;

  /** @param {string} specifier */
  function faultOf(specifier) {
    if (!/^[.#]/.test(specifier)) {
      const isAllowed = packages.some((name) => liesIn(specifier.replace(/^node:.*/, "node:"), name));
      return isAllowed ? null : `a package that ${home} may not use`;
    }
    const isRelative = specifier.startsWith(".");
    const target = isRelative ? posix.join(posix.dirname(file), specifier) : specifier.slice(1);
    if (target.includes("/testing/")) return "which is for tests";
    if (liesIn(target, home)) return null;
    if (![...folders, exceptions[file]].some((folder) => folder && liesIn(target, folder))) {
      return "against the order of the folders";
    }
    return isRelative ? `write "#${target}"` : null;
  }

  return [
    ...source.matchAll(/(?:^import\s+|\bimport\(\s*|^(?:import|export|\})[^"\n]*\sfrom\s+)"([^"]+)"/gm),
  ].flatMap(([, specifier = ""]) => {
    const fault = faultOf(specifier);
    return fault ? [`${file} imports "${specifier}": ${fault}`] : [];
  });
}

/**
 * Paths that Windows and macOS take for one. Imports leave out the ending of code, so it doesn't tell them apart.
 *
 * @param {string[]} paths
 */
export function findCaseClashes(paths) {
  /** @type {Map<string, string>} */
  const seen = new Map();
  return paths.flatMap((path) => {
    const name = path.replace(/\.tsx?$/, ".code");
    const other = seen.get(name.toLowerCase());
    seen.set(name.toLowerCase(), path);
    return other ? [`${other} and ${path} are one name on a disk that ignores case`] : [];
  });
}

/**
 * A class has one home: the stylesheet that styles it by itself. Another sheet may adjust it only together with a
 * class that isn't the theme's, or the adjustment would reach every page once that sheet has loaded.
 *
 * @param {Record<string, string>} sheets Each stylesheet's text by its path.
 * @returns {string[]} A sentence for each selector that breaks the rule.
 */
export function findStrayStyles(sheets) {
  const rules = Object.entries(sheets).flatMap(([file, source]) =>
    listSelectors(source).map((selector) => ({
      home: liesIn(file, THEME) ? THEME : file,
      selector,
      classes: [...new Set(selector.match(/\.(?!is-|has-)[a-z][\w-]*/g))],
    })),
  );
  /** @type {Map<string | undefined, string>} */
  const homes = new Map();
  for (const { home, classes } of rules) {
    if (classes.length === 1 && homes.get(classes[0]) !== THEME) homes.set(classes[0], home);
  }
  return rules.flatMap(({ home, selector, classes }) => {
    const owner = homes.get(classes[0]);
    if (home === THEME || !owner || owner === home) return [];
    const isStray = classes.length === 1 || classes.every((name) => homes.get(name) === THEME);
    return isStray ? [`${home} styles "${selector}", which belongs in ${owner}`] : [];
  });
}

/** @param {string} source */
function listSelectors(source) {
  return [...source.replace(/\/\*.*?\*\//gs, "").matchAll(/([^{};]+)\{/g)]
    .flatMap(([, list = ""]) => list.split(/,(?![^(]*\))/))
    .map((selector) => selector.trim());
}

/**
 * @param {string} path
 * @param {string} place
 */
function liesIn(path, place) {
  return path === place || path.startsWith(`${place}/`);
}
