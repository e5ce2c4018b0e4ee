import { useApp } from "#ui/shell/store/useApp";

/** Only a running backend knows whether there is a wallet. */
export function useLacksWallet(): boolean {
  return useApp(({ backend }) => backend.status === "running" && !backend.authOk);
}
