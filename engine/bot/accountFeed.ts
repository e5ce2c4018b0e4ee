import type { World } from "../world/world";
import { describeAccount } from "./accountSnapshot";

const PUSH_EVERY_MS = 4000;
const CHECK_EVERY_MS = 1000;

/** Pushes the account every few seconds, as prices move, and at once when money does. */
export function startAccountFeed(world: World): void {
  const accounts = [world.ledger.account("wallet"), world.ledger.account("paper")];
  const readMoney = () =>
    [world.wallet.isConnected(), ...accounts.map((a) => `${a.cashUsd()} ${a.holdings().length}`)].join();
  let pushedMoney = readMoney();

  function push(): void {
    pushedMoney = readMoney();
    world.emit("account:update", describeAccount(world));
  }

  function pushIfMoved(): void {
    if (readMoney() !== pushedMoney) push();
  }

  world.every(PUSH_EVERY_MS, push);
  // Markets that close pay out without a fill.
  world.upkeep(CHECK_EVERY_MS, pushIfMoved);
  // Whoever sent the order first notes down what came of it.
  world.ledger.onFill(() => world.after(0, pushIfMoved));
}
