import "#ui/theme/index.css";

const root = document.getElementById("root");
// In a chunk of its own, so that every component's styles load after the theme's and can refine them.
if (root) void import("./renderApp").then(({ renderApp }) => renderApp(root));
