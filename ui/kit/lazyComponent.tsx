import { type ComponentType, type JSXElementConstructor, type ReactNode, use } from "react";
import { errorText } from "#model/values/errorText";

export interface LazyComponent<Props> {
  (props: Props): ReactNode;
  /** Starts loading before the first render. Never fails: a failure shows when the component is rendered. */
  preload(): Promise<void>;
}

/** Thrown while rendering a component whose code could not be fetched. */
export class ChunkLoadError extends Error {
  /** Fetches the code again. Where that fails too, only reloading the window can help. */
  readonly retry: () => Promise<unknown>;

  constructor(cause: unknown, retry: () => Promise<unknown>) {
    super(errorText(cause), { cause });
    this.retry = retry;
  }
}

type PropsOf<Component> = Component extends JSXElementConstructor<infer Props> ? Props : never;

let retryCount = 0;

/** Like React's `lazy`, for a named export, and able to recover: `lazyComponent(() => import("./Logs"), "Logs")`. */
export function lazyComponent<Name extends string, Module extends Record<Name, JSXElementConstructor<never>>>(
  importModule: () => Promise<Module>,
  name: Name,
): LazyComponent<PropsOf<Module[Name]>>;
export function lazyComponent<Name extends string, Props extends object>(
  importModule: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
): LazyComponent<Props> {
  let loading: Promise<ComponentType<Props>> | undefined;

  function load(fetchModule: typeof importModule): Promise<ComponentType<Props>> {
    const attempt: Promise<ComponentType<Props>> = fetchModule().then(
      ({ [name]: value }) => {
        // `use` reads these fields, so a preloaded component renders without suspending.
        Object.assign(attempt, { status: "fulfilled", value });
        return value;
      },
      (error: unknown) => {
        throw new ChunkLoadError(error, () => load(() => importAgain(error)));
      },
    );
    loading = attempt;
    return attempt;
  }

  const start = () => loading ?? load(importModule);

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each component, at module level.
  function Lazy(props: Props) {
    const Component = use(start());
    return <Component {...props} />;
  }
  Lazy.preload = async () => void (await Promise.allSettled([start()]));
  return Lazy;
}

/** The browser remembers a failed import, so the module is requested under a new address. */
async function importAgain<Module>(failure: unknown): Promise<Module> {
  const address = /imported module: (\S+\.js)/.exec(String(failure))?.[1];
  if (!address) throw failure;
  retryCount += 1;
  return import(/* @vite-ignore */ `${address}?retry=${retryCount}`);
}
