/*
 * Checks the source folders against the rules in `layerRules.mjs`: stray styles, paths that clash
 * by case, and wrong imports in product code. It prints all faults together and exits with 1 if
 * there are any.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { findCaseClashes, findStrayStyles, findWrongImports, isProductCode } from "./layerRules.mjs";

const FOLDERS = "model host bridge desktop engine ui pages views resources e2e bench scripts".split(" ");

process.chdir(fileURLToPath(new URL("..", import.meta.url)));

/**
 * Paths get forward slashes on Windows too, so the rules see one form everywhere.
 */
const paths = FOLDERS.filter((folder) => existsSync(folder)).flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: "utf8" }).map(
    (name) => `${folder}/${name.replaceAll("\\", "/")}`,
  ),
);
const sheets = paths
  .filter((path) => path.endsWith(".css"))
  .map((file) => [file, readFileSync(file, "utf8")]);
const faults = [
  ...findStrayStyles(Object.fromEntries(sheets)),
  ...findCaseClashes(paths),
  ...paths.filter(isProductCode).flatMap((file) => findWrongImports(file, readFileSync(file, "utf8"))),
];
if (faults.length > 0) {
  console.error(faults.join("\n"));
  process.exit(1);
}
