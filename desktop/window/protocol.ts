import type Electron from "electron";

type Answer = Parameters<Electron.Protocol["handle"]>[1];

const handlers = new Map<string, Answer>();

export const protocol: Pick<Electron.Protocol, "handle" | "registerSchemesAsPrivileged"> = {
  handle: (scheme, answer) => void handlers.set(scheme, answer),
  registerSchemesAsPrivileged: () => {},
};

/** Has the host answer for an address of its own scheme. */
export async function fetchFromHost(address: URL): Promise<Response> {
  const answer = handlers.get(address.protocol.slice(0, -1));
  return answer ? answer(new Request(address)) : new Response(null, { status: 404 });
}
