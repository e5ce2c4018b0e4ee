/*
 * Builds a host bridge out of proxies, so that a test supplies just the members it cares about. A
 * lookup such as `tavrek.data.onAccount` ends in `#memberOf`, which decides between a given
 * answer, a subscription and a call that stays pending. Subscriptions are kept under
 * `group.member`, and `push` uses the same name to reach them.
 */
import type { DesktopBridge, Subscribe } from "#model/bridge/desktopBridge";

type Group = keyof DesktopBridge;
export type Answers = { [G in Group]?: Partial<DesktopBridge[G]> };
type PushOf<Member> = Member extends Subscribe<infer Payload> ? Payload : never;
type Listener = (payload: unknown) => void;

/** Stands in for the host: `window.tavrek = host.tavrek`. What `answers` doesn't hold is never answered. */
export class FakeBridge {
  readonly answers: Answers;
  readonly #listeners = new Map<string, Set<Listener>>();

  constructor(answers: Answers = {}) {
    this.answers = answers;
  }

  /**
   * This initializer runs before the constructor body sets `answers`. That works because the
   * proxies read `answers` at the moment a member is looked up.
   */
  readonly tavrek = new Proxy({} as DesktopBridge, {
    get: (_bridge, group: Group) =>
      new Proxy({}, { get: (_group, member: string) => this.#memberOf(group, member) }),
  });

  get subscriptionCount(): number {
    return [...this.#listeners.values()].reduce((count, listeners) => count + listeners.size, 0);
  }

  push<G extends Group, M extends keyof DesktopBridge[G] & string>(
    group: G,
    member: M,
    payload: PushOf<DesktopBridge[G][M]>,
  ): void {
    for (const listener of this.#listeners.get(`${group}.${member}`) ?? []) listener(payload);
  }

  #memberOf(group: Group, member: string): unknown {
    // A given answer comes first, even for a member that starts with "on": `push` then has no
    // listeners to reach there.
    const answer = (this.answers[group] as Record<string, unknown> | undefined)?.[member];
    if (answer) return answer;
    return member.startsWith("on") ? this.#subscribeTo(`${group}.${member}`) : () => new Promise(() => {});
  }

  #subscribeTo(name: string): Subscribe<unknown> {
    const listeners = this.#listeners.get(name) ?? new Set();
    this.#listeners.set(name, listeners);
    return (listener) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    };
  }
}
