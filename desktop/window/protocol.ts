import type Electron from "electron";

type Handler = Parameters<Electron.Protocol["handle"]>[1];

const handlers = new Map<string, Handler>();

export const protocol: Pick<Electron.Protocol, "handle" | "registerSchemesAsPrivileged"> = {
  handle: (scheme, handler) => void handlers.set(scheme, handler),
  registerSchemesAsPrivileged: () => {},
};

/** Passes a request to the handler that the host registered for its scheme. */
export async function fetchFromHost(request: Request): Promise<Response> {
  const handler = handlers.get(new URL(request.url).protocol.slice(0, -1));
  return handler ? handler(request) : new Response(null, { status: 404 });
}
