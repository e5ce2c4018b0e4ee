/*
 * Builds a tiny site inside a temporary workspaces folder to show that `buildTarget` ignores a
 * PostCSS configuration lying above the site.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { expect, it, onTestFinished } from "vitest";
import { buildTarget } from "./buildTarget.mjs";

it("pages are built the same way below a workspaces folder that has a PostCSS configuration", async () => {
  const folder = mkdtempSync(join(tmpdir(), "workspaces-"));
  onTestFinished(() => rmSync(folder, { recursive: true, maxRetries: 5 }));
  const write = (path: string, content: string) => {
    mkdirSync(dirname(join(folder, path)), { recursive: true });
    writeFileSync(join(folder, path), content);
  };
  write("package.json", '{ "workspaces": ["*"] }');
  // Throws as soon as it is loaded, so a build that picks it up rejects and fails the test.
  write("postcss.config.cjs", 'throw new Error("read");');
  // The linked stylesheet matters: without any CSS the build would have no reason to look for
  // PostCSS options.
  write("app/index.html", '<link rel="stylesheet" href="./page.css">');
  write("app/page.css", "body { margin: 0; }");
  const [entry, output] = [join(folder, "app/index.html"), join(folder, "app/dist/index.html")];
  await expect(buildTarget({ kind: "site", entry, output })).resolves.toBeUndefined();
});
