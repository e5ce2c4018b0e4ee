/*
 * Checks that installPackages runs npm when packages are missing or wrong and not otherwise, and
 * that starts which overlap or were interrupted still lead to a whole folder. Before each test a
 * temporary clone gets a lock file and a fake npm, which start() puts first on the PATH of a new
 * process. The fake adds a character to `runs` when it begins, so installations are counted by the
 * length of that file. Two tests delete the fake to run the real npm.
 */
import { execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  rmdirSync,
  rmSync,
  utimesSync,
  writeFileSync,
} from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { delimiter, dirname, join } from "node:path";
import { text } from "node:stream/consumers";
import { pathToFileURL } from "node:url";
import { afterEach, beforeEach, describe, expect, it } from "vitest";

const CHART = "node_modules/chart";
/**
 * Lies within the chart's folder, so an npm stopped after `begun` leaves the chart there without
 * it.
 */
const NESTED = `${CHART}/node_modules/@scope/nested`;
const NATIVE = "node_modules/native";
const OTHER_NATIVE = "node_modules/native-elsewhere";
/**
 * What the fake npm unpacks. The native package names this system; without such a one, isNeeded
 * would ask for an installation at every start.
 */
const INSTALLED = {
  [CHART]: { version: "2.0.0" },
  [NESTED]: { version: "1.0.0" },
  [NATIVE]: { version: "1.0.0", optional: true, os: [process.platform] },
};
const LOCKED = {
  "": { version: "0.1.0" },
  ...INSTALLED,
  [OTHER_NATIVE]: { version: "1.0.0", optional: true, os: ["elsewhere"] },
};

/**
 * Installs in the same steps as npm. Interrupted after the one that the test names, it would take long to undo its work.
 * Two of them at once get into each other's way.
 */
const NPM = `#!${process.execPath}
const fs = require("node:fs");
const installed = ${JSON.stringify(INSTALLED)};
const unpack = (path) => {
  fs.mkdirSync(path, { recursive: true });
  fs.writeFileSync(path + "/package.json", JSON.stringify(installed[path]));
};
const steps = {
  emptied: () => fs.rmSync("node_modules", { recursive: true, force: true }),
  begun: () => unpack("${CHART}"),
  unpacked: () => Object.keys(installed).forEach(unpack),
  linked: () => process.argv.includes("--bin-links=false") || fs.symlinkSync("chart", "node_modules/.bin"),
  listed: () => fs.writeFileSync("node_modules/.package-lock.json", "{}"),
};
fs.mkdirSync("at-work");
fs.appendFileSync("runs", "x");
for (const [name, run] of Object.entries(steps)) {
  run();
  if (name !== process.env.INTERRUPTED) continue;
  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"]) process.on(signal, () => {});
  setTimeout(() => {}, 15_000);
  fs.writeFileSync("interruptible", String(process.pid));
  break;
}
process.on("exit", () => fs.rmdirSync("at-work"));`;

/** Loaded into every program, it makes them find a file system that holds no links. */
const NO_LINKS = `require("node:fs").symlinkSync = () => { throw new Error("EPERM"); };
require("node:module").syncBuiltinESMExports();`;

let folder: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "clone "));
  write("package-lock.json", JSON.stringify({ packages: LOCKED }));
  // The fake creates `at-work` and fails if it exists already, so two at once can't pass
  // unnoticed.
  write("bin/npm", NPM);
});
afterEach(() => rmSync(folder, { recursive: true, maxRetries: 5 }));

function write(path: string, text: string): void {
  mkdirSync(dirname(join(folder, path)), { recursive: true });
  writeFileSync(join(folder, path), text, { mode: 0o755 });
}

const has = (path: string) => existsSync(join(folder, path));
const waitFor = (path: string) => expect.poll(() => has(path), { timeout: 15_000 }).toBe(true);
const isWhole = () => has(`${NESTED}/package.json`) && !has("build/turn");

function start(env = {}, cwd = folder) {
  const module = pathToFileURL(join(import.meta.dirname, "installPackages.mjs"));
  const code = `import { installPackages } from "${module}"; await installPackages();`;
  const child = spawn(process.execPath, ["--input-type=module", "--eval", code], {
    cwd,
    env: { ...process.env, ...env, PATH: `${join(folder, "bin")}${delimiter}${process.env.PATH}` },
    // Leads a group, as a program does that a terminal starts.
    detached: true,
    stdio: ["ignore", "ignore", "pipe"],
  });
  return { child, ended: once(child, "exit"), errors: text(child.stderr) };
}

/** How often npm ran until the packages were there. */
async function countInstallations(): Promise<number> {
  // The difference leaves out what ran before, such as an interrupted npm.
  const before = countRuns();
  expect(await start().ended).toEqual([0, null]);
  expect(isWhole()).toBe(true);
  return countRuns() - before;
}

const countRuns = () => (has("runs") ? readFileSync(join(folder, "runs"), "utf8").length : 0);

// Windows finds npm beside Node's own program, where no stand-in can take its place.
describe.skipIf(process.platform === "win32")("packages are installed", () => {
  it.each([
    ["emptied", "SIGINT"],
    ["begun", "SIGTERM"],
    ["unpacked", "SIGHUP"],
    ["linked", "SIGINT"],
  ])(
    "whole by a start that follows at once on one whose folder was %s when %s came",
    async (step, signal) => {
      // At the named step the fake stops working, ignores the three signals and lingers for up to
      // 15 seconds.
      const { child, ended } = start({ INTERRUPTED: step });
      await waitFor("interruptible");
      process.kill(-(child.pid ?? 0), signal);
      await ended;
      const npm = Number(readFileSync(join(folder, "interruptible"), "utf8"));
      // Signal 0 only asks whether a process exists. ESRCH means that npm was gone by the time its
      // start had ended, so the next start can't meet it at work.
      expect(() => process.kill(npm, 0)).toThrow("ESRCH");
      // The fake removes this folder when it exits by itself. Finding it still there shows that
      // npm was killed.
      rmdirSync(join(folder, "at-work"));
      // After `linked` the packages match the lock file already, and the missing
      // .package-lock.json alone calls for this run.
      expect(await countInstallations()).toBe(1);
    },
  );

  it("once by two starts side by side", async () => {
    const first = start();
    await waitFor("runs");
    await countInstallations();
    expect(await first.ended).toEqual([0, null]);
    expect(countRuns()).toBe(1);
  });

  it("once by starts at the same moment", async () => {
    const starts = [start(), start(), start()];
    for (const { ended } of starts) expect(await ended).toEqual([0, null]);
    expect([countRuns(), isWhole()]).toEqual([1, true]);
  });

  it.each<[times: number, what: string, versions: Record<string, string | null>]>([
    [0, "all that this system needs", {}],
    [1, "none for development", { [NESTED]: null }],
    [1, "no optional ones", { [NATIVE]: null }],
    [1, "those for another system", { [NATIVE]: null, [OTHER_NATIVE]: "1.0.0" }],
    [1, "an earlier version", { [CHART]: "1.0.0" }],
  ])("%i times by the starts after somebody had npm install %s", async (times, _, versions) => {
    execFileSync(join(folder, "bin/npm"), { cwd: folder });
    // A version overwrites the package's own package.json, null removes the package. In the row
    // for another system the required packages fit and the optional ones are skipped, so it is the
    // lack of a native one that calls for npm.
    for (const [path, version] of Object.entries(versions)) {
      if (version) write(`${path}/package.json`, JSON.stringify({ version }));
      else rmSync(join(folder, path), { recursive: true });
    }
    expect(await countInstallations()).toBe(times);
    expect(await countInstallations()).toBe(0);
  });

  it("after a power cut during an earlier start", async () => {
    write("build/turn", "");
    // Time 0 lies in 1970, so the turn looks long abandoned, as by a start that was cut off before
    // removing it.
    utimesSync(join(folder, "build/turn"), 0, 0);
    expect(await countInstallations()).toBe(1);
  });

  it("again after the build could not load one for this system", async () => {
    expect(await countInstallations()).toBe(1);
    cpSync(import.meta.dirname, join(folder, "scripts"), { recursive: true });
    // The error is thrown from a timer while the promise stays open, so no await on buildTarget
    // can catch it.
    write(
      "scripts/buildTarget.mjs",
      `setTimeout(() => { throw new Error("[minify] Cannot find module '../css.linux.node'"); });
export const buildTarget = () => new Promise(() => {});`,
    );
    const build = spawn(process.execPath, ["scripts/build.mjs", "production", "host"], { cwd: folder });
    const errors = text(build.stderr);
    expect(await once(build, "exit")).toEqual([1, null]);
    expect(await errors).toContain("installs all packages anew");
    // The packages were whole before the build, so this run is due to what the failed build
    // changed.
    expect(await countInstallations()).toBe(1);
  });

  it("where the file system holds no links", async () => {
    write("noLinks.cjs", NO_LINKS);
    // The variable is meant for the fake npm as well, whose own symlinkSync then fails unless it
    // is given --bin-links=false. The quotes hold together a path that contains a space.
    const { ended } = start({ NODE_OPTIONS: `--require "${join(folder, "noLinks.cjs")}"` });
    expect(await ended).toEqual([0, null]);
    expect(isWhole()).toBe(true);
  });

  it("by the real npm in the clone itself, whatever its settings and a folder above say", async () => {
    rmSync(join(folder, "bin/npm"));
    // No current Node satisfies this range, so the installation would fail if engine_strict below
    // held.
    const tool = { version: "1.0.0", engines: { node: "<1" } };
    const project = { name: "clone", dependencies: { tool: "file:tool" } };
    const packages = { "": project, "node_modules/tool": { ...tool, resolved: "file:tool" } };
    // The pattern makes the clone a workspace of the folder above it.
    write("package.json", JSON.stringify({ workspaces: ["*"] }));
    write("clone/package.json", JSON.stringify(project));
    write("clone/package-lock.json", JSON.stringify({ name: "clone", lockfileVersion: 3, packages }));
    write("clone/tool/package.json", JSON.stringify({ ...tool, name: "tool" }));
    const settings = { install_links: true, offline: true, engine_strict: true, install_strategy: "linked" };
    // npm reads settings from variables of this form, but flags such as --engine-strict=false
    // outrank them.
    const env = Object.entries(settings).map(([name, value]) => [`npm_config_${name}`, String(value)]);
    expect(await start(Object.fromEntries(env), join(folder, "clone")).ended).toEqual([0, null]);
  });

  it("by the real npm also when they are younger than its settings want, and only once", async () => {
    rmSync(join(folder, "bin/npm"));
    const young = { name: "young", version: "1.0.0" };
    write("package/package.json", JSON.stringify(young));
    execFileSync("tar", ["-czf", "young.tgz", "package"], { cwd: folder });
    const registry = createServer(({ url, headers }, response) => {
      // The system picks the port only when the server starts to listen, so the address is taken
      // from the request.
      const dist = { tarball: `http://${headers.host}/young.tgz` };
      const about = {
        name: "young",
        time: { "1.0.0": new Date() },
        versions: { "1.0.0": { ...young, dist } },
      };
      response.end(url === "/young.tgz" ? readFileSync(join(folder, "young.tgz")) : JSON.stringify(about));
    });
    await once(registry.listen(0, "127.0.0.1"), "listening");
    const project = { name: "clone", dependencies: { young: "1.0.0" } };
    // Naming this system gives the second start the native package it looks for; otherwise it
    // would install again.
    const packages = { "": project, "node_modules/young": { version: "1.0.0", os: [process.platform] } };
    write("package.json", JSON.stringify(project));
    write("package-lock.json", JSON.stringify({ name: "clone", lockfileVersion: 3, packages }));
    // The setting wants versions at least 7 days old, while the registry calls this one brand-new,
    // so --min-release-age=0 has to win.
    const env = {
      npm_config_registry: `http://127.0.0.1:${(registry.address() as AddressInfo).port}`,
      npm_config_cache: join(folder, "cache"),
      npm_config_min_release_age: "7",
    };
    expect(await start(env).ended).toEqual([0, null]);
    registry.close();
    // An empty stderr means that not even "Installing packages…" was printed: the second start
    // found nothing to do.
    expect(await start(env).errors).toBe("");
  });
});
