import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, sep } from "node:path";
import { fileURLToPath } from "node:url";

/**
 * Which folders the files of a folder may import from besides their own. Imports point one way, so that host and
 * pages meet only in the model; tests and tools may import everything.
 */
const mayImport = {
  model: [],
  host: ["model"],
  bridge: ["model"],
  desktop: ["model"],
  engine: ["model"],
  "ui/glass": ["model"],
  "ui/kit": ["model", "ui/glass", "ui/bridge"],
  "ui/shell": ["model", "ui/glass", "ui/kit", "ui/bridge"],
  pages: ["model", "ui"],
  views: ["model", "ui"],
};

process.chdir(fileURLToPath(new URL("..", import.meta.url)));

const wrongImports = Object.entries(mayImport).flatMap(([folder, allowed]) =>
  filesIn(folder).flatMap((file) =>
    importsOf(file)
      .filter((imported) => ![folder, ...allowed].some((place) => liesIn(imported, place)))
      .map((imported) => `${file} imports ${imported}`),
  ),
);
if (wrongImports.length > 0) {
  console.error(`Imports against the order of the folders:\n${wrongImports.join("\n")}`);
  process.exit(1);
}

/** @param {string} folder */
function filesIn(folder) {
  try {
    return readdirSync(folder, { recursive: true, encoding: "utf8" })
      .filter((name) => /\.tsx?$/.test(name) && !/\.test\.tsx?$/.test(name))
      .map((name) => join(folder, name));
  } catch {
    return [];
  }
}

/** @param {string} file */
function importsOf(file) {
  const relativeImports = readFileSync(file, "utf8").matchAll(/(?:from|import)\s*\(?\s*"(\.[^"]+)"/g);
  return [...relativeImports].map(([, path = ""]) => join(dirname(file), path).split(sep).join("/"));
}

/**
 * @param {string} path
 * @param {string} place
 */
function liesIn(path, place) {
  return path === place || path.startsWith(`${place}/`);
}
