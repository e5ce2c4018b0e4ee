import type { LucideIcon } from "lucide-react";
import type { ComponentType } from "react";
import type { UiMode } from "#model/state/appState";
import type { EngineAnswers } from "../store/engineAnswers";
import type { PageGroupId } from "./navGroups";
import type { PageId } from "./pageIds";

export interface PageProps {
  /** The page's name in the navigation. */
  title: string;
  /** Moves the user to another page. */
  onNav: (page: PageId) => void;
}

export interface PageEntry {
  title: string;
  group: PageGroupId;
  icon: LucideIcon;
  /** "simple" pages are there in both modes. */
  mode: UiMode;
  /** Rows of settings and running text, which can't be read across a wide window. */
  isNarrow?: boolean;
  /** The page that opens first is preloaded, if it can be, before the window is drawn. */
  component: ComponentType<PageProps> & { preload?(): Promise<void> };
  /** Requests data of its own for the page that opens first, alongside its code. May fail. */
  prefetch?(answers: EngineAnswers): Promise<void>;
}

/** Every page, in the order of the navigation. */
export type PageTable = Record<PageId, PageEntry>;
