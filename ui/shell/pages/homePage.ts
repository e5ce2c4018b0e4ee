import type { PageId } from "./pageIds";

/** Where the application opens, and the fallback for a page that is gone. */
export const homePage: PageId = "agents";

/** Stands in for the home page while that one is crashed. */
export const fallbackHomePage: PageId = "dashboard";
