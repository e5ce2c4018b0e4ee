/*
 * Walks all pages with the engine stopped, so without odd replies.
 */
import { testEveryPage } from "./testEveryPage";

testEveryPage(["is stopped"]);
