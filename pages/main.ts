/*
 * Loads the theme and renders the app into the root element, if there is one.
 */
import "#ui/theme/index.css";
import { renderApp } from "./renderApp";

const root = document.getElementById("root");
if (root) void renderApp(root);
