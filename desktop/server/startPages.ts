import { desk } from "../desk/desk";
import { openPages, tellPages } from "../wire/openPages";
import { hearPage } from "./hearPage";
import { answerRequest, TRAY_PATH } from "./pageFiles";
import { PageServer } from "./pageServer";

/** Serves the application's pages and gives back the addresses that let a browser in. */
export async function startPages(preferredPort: number): Promise<{ mainPage: string; trayPage: string }> {
  const { access } = await PageServer.start({
    preferredPort,
    answerRequest,
    welcomePage(page) {
      openPages.add(page);
      page.send({ kind: "desk", items: desk.items });
      return {
        hear: (message) => hearPage(page, message),
        leave: () => openPages.delete(page),
      };
    },
  });
  desk.on("change", () => tellPages({ kind: "desk", items: desk.items }));
  return { mainPage: access.invite("/"), trayPage: access.invite(TRAY_PATH) };
}
