import { type ListStatus, loadingList } from "./appStoreValue";
import { useApp } from "./useApp";

/** Whether a list of the app store has been read. The empty one that the host gives for a starting engine has not. */
export function useListStatus(list: "positions" | "signals"): ListStatus {
  return useApp((app) => {
    const isStarting = app.backend.status === "starting" || app.backend.status === "restarting";
    return isStarting ? loadingList : app[`${list}Status`];
  });
}
