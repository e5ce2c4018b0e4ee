import { inject } from "vitest";
import { test as base } from "./test";

/** In a browser without windows, the first key in a 3D view takes seconds. */
export const test = base.extend<{ browserPath: string }>({
  browserPath: [async ({}, use) => use(inject("browserPath")), { scope: "file" }],
});
