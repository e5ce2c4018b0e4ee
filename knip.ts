import type { KnipConfig } from "knip";
import { buildTargets } from "./scripts/buildTargets.mjs";

export default {
  entry: [
    // What is built; `pages/index.html` starts `pages/main.ts`.
    ...Object.values(buildTargets).map(({ entry }) => entry.replace("index.html", "main.ts")),
    "bench/*.ts",
    "e2e/harness/*/page.tsx",
    "scripts/{build,checkLayers,drawArt,makeMusic,makeSetupVideo}.mjs",
    "scripts/setupVideo/frame.css",
  ],
  // Stylesheets import one another, and the fonts.
  compilers: { css: (text: string) => [...text.matchAll(/(?<=@)import "[^"]+"/g)].join(";\n") },
  // `scripts/test.mjs` runs it by its path.
  ignoreDependencies: ["@biomejs/biome"],
  // They come with Linux and Windows.
  ignoreBinaries: ["flock", "reg"],
} satisfies KnipConfig;
