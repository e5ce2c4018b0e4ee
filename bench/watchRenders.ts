/** Runs in the page. React keeps an element's props on its node, and replaces them whenever it renders that element. */
export function watchRenders() {
  const propsOf = (node: Element) =>
    Object.entries(node).find(([key]) => key.startsWith("__reactProps"))?.[1];
  const before = new Map([...document.querySelectorAll("main *")].map((node) => [node, propsOf(node)]));
  return () => {
    const rendered = [...before.keys()].filter(
      (node) => !node.isConnected || propsOf(node) !== before.get(node),
    );
    // The switch of the rule set is no row of a grid.
    const rows = rendered.filter((node) =>
      node.matches(".tavrek-knob, section.tavrek-card > .tavrek-toggle"),
    );
    return { rows: rows.length, share: rendered.length / before.size };
  };
}
