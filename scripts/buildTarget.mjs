import { basename, dirname, resolve } from "node:path";
import react from "@vitejs/plugin-react";
import { build } from "vite";

/** @import { InlineConfig, Plugin } from "vite" */
/** @import { BuildTarget } from "./buildTargets.mjs" */

/** What every start needs stays in one file, whichever pages share parts of it. */
const START_CHUNK = { name: "start", tags: /** @type {["$initial"]} */ (["$initial"]) };

/**
 * The icons and small parts that pages share, in one file: a request costs more than a few kilobytes of code. Charts
 * have their own, since they bring their library.
 */
const KIT_CHUNK = {
  name: "kit",
  test: /lucide-react|[\\/](ui|pages)[\\/](?!.*chart)/i,
  minShareCount: 2,
  maxModuleSize: 4000,
};
const CHART_CHUNK = { name: "charts", test: /[\\/]ui[\\/]kit[\\/]charts[\\/]/, minShareCount: 2 };

/**
 * Every page needs the kit: asked for by the document, it is there when the page's own code is.
 *
 * @type {Plugin}
 */
const loadKitAtStart = {
  name: "load-kit-at-start",
  transformIndexHtml: {
    order: "post",
    handler: (_html, { bundle = {} }) =>
      Object.keys(bundle)
        .filter((file) => file.startsWith(`assets/${KIT_CHUNK.name}-`))
        .map((file) => ({
          tag: "link",
          attrs: {
            rel: file.endsWith(".css") ? "stylesheet" : "modulepreload",
            crossorigin: true,
            href: `./${file}`,
          },
          injectTo: "head",
        })),
  },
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
    plugins: [react(), loadKitAtStart],
    // A running application may still load the previous build's chunks from this folder.
    build: {
      outDir: resolve(dirname(output)),
      emptyOutDir: false,
      chunkSizeWarningLimit: 4000,
      // Inlined, every font subset would load with the stylesheet at each start.
      assetsInlineLimit: (path) => (path.includes(".woff") ? false : undefined),
      rolldownOptions: {
        output: { codeSplitting: { groups: [START_CHUNK, KIT_CHUNK, CHART_CHUNK] } },
        // Slow computers would be told in the middle of their first start.
        checks: { bundlerTimings: false },
      },
    },
  }),
};

/** @param {BuildTarget} target */
export async function buildTarget(target) {
  // Without options of its own, the bundler takes those for styles from the workspace that the clone may lie in.
  const css = { postcss: {} };
  await build({ configFile: false, logLevel: "warn", css, ...configs[target.kind](target) });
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
