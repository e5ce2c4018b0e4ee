import type { PageId } from "./pageIds";

/** Where the application opens, and where whoever has lost their page is sent. */
export const homePage: PageId = "dashboard";

/** Stands in for the home page while that one is crashed. */
export const spareHomePage: PageId = "agents";
