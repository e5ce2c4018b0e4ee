/*
 * Checks server names, including how long and non-Latin agent names are shortened.
 */
import { expect, it } from "vitest";
import { mcpServerName } from "./mcpServerName";

// The id is cut to six characters beside a slug, but kept whole without one.
it.each([
  ["default", "Renamed", "tavrek-wendrel"],
  ["trader7x", "Mein Händler 2", "tavrek-wendrel-mein-h-ndler-2-trader"],
  ["a1", "An agent with a very long name", "tavrek-wendrel-an-agent-with-a-very-a1"],
  ["trader7x", "交易员", "tavrek-wendrel-trader7x"],
])("lists agent %s named %s as %s", (id, name, server) => {
  expect(mcpServerName({ id, name })).toBe(server);
});
