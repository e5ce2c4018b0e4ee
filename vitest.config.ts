import { availableParallelism, totalmem } from "node:os";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vitest/config";

/**
 * How many applications are tested at once. Each keeps two processors busy, with its engine and its pages, and
 * takes about 1 GB.
 */
const LANES = Math.max(1, Math.floor(Math.min(availableParallelism() / 2, totalmem() / 2 ** 30 / 2)));

/** Since version 25, Node has a `localStorage` of its own, which would hide that of the tests' pages. */
const WITHOUT_OWN_STORAGE = "localStorage" in globalThis ? ["--no-experimental-webstorage"] : [];

const IGNORED = ["**/node_modules/**", "build/**"];

export default defineConfig({
  plugins: [react()],
  // As in a build: not those of a workspace around the clone.
  css: { postcss: {} },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: "unit",
          include: ["**/*.test.{ts,tsx}"],
          exclude: [...IGNORED, "e2e/**"],
          execArgv: WITHOUT_OWN_STORAGE,
          // Several times what any test needs, for machines that do much else.
          testTimeout: 20_000,
          // Windows keeps the user's second copy of the settings there, which no test may touch.
          env: { LOCALAPPDATA: "" },
        },
      },
      {
        extends: true,
        test: {
          name: "e2e",
          include: ["e2e/**/*.test.ts"],
          exclude: IGNORED,
          globalSetup: "e2e/harness/setup.ts",
          expect: { poll: { timeout: 15_000 } },
          // After the unit tests, which take every processor.
          sequence: { groupOrder: 1 },
          maxWorkers: LANES,
          // On a busy machine without a graphics card, a walk through a live view takes minutes.
          testTimeout: 240_000,
          hookTimeout: 90_000,
        },
      },
    ],
  },
});
