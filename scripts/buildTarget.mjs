import { basename, dirname, resolve } from "node:path";
import react from "@vitejs/plugin-react";
import { build } from "vite";

/** @import { InlineConfig } from "vite" */
/** @import { BuildTarget } from "./buildTargets.mjs" */

/** What every start needs stays in one file, whichever pages share parts of it. */
const START_CHUNK = { name: "start", tags: /** @type {["$initial"]} */ (["$initial"]) };

/**
 * The icons and small widgets that pages share, in one file: a request costs more than a few hundred bytes of code.
 * Charts stay out, since they bring their library.
 */
const KIT_CHUNK = {
  name: "kit",
  test: /lucide-react|[\\/]ui[\\/]kit[\\/](?!.*chart)/i,
  minShareCount: 2,
  maxModuleSize: 4000,
};

/** @type {Record<BuildTarget["kind"], (target: BuildTarget) => InlineConfig>} */
const configs = {
  node: (target) => ({
    ssr: { noExternal: true, target: "node" },
    build: { ...scriptBuild(target), ssr: true, target: "node20" },
  }),
  page: (target) => ({ build: { ...scriptBuild(target), target: "chrome120" } }),
  site: ({ entry, output }) => ({
    root: dirname(entry),
    base: "./",
    plugins: [react()],
    // A running application may still load the previous build's chunks from this folder.
    build: {
      outDir: resolve(dirname(output)),
      emptyOutDir: false,
      chunkSizeWarningLimit: 4000,
      // Inlined, every font subset would load with the stylesheet at each start.
      assetsInlineLimit: (path) => (path.includes(".woff") ? false : undefined),
      rolldownOptions: { output: { codeSplitting: { groups: [START_CHUNK, KIT_CHUNK] } } },
    },
  }),
};

/** @param {BuildTarget} target */
export async function buildTarget(target) {
  await build({ configFile: false, logLevel: "warn", ...configs[target.kind](target) });
}

/**
 * One file that holds everything it needs but Electron.
 *
 * @param {BuildTarget} target
 * @returns {InlineConfig["build"]}
 */
function scriptBuild({ entry, output }) {
  return {
    outDir: dirname(output),
    emptyOutDir: false,
    copyPublicDir: false,
    minify: false,
    rolldownOptions: {
      input: entry,
      external: ["electron"],
      preserveEntrySignatures: "strict",
      output: {
        format: output.endsWith(".mjs") ? "es" : "cjs",
        entryFileNames: basename(output),
        codeSplitting: false,
      },
    },
  };
}
