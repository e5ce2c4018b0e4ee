import { useEffect, useRef, useState } from "react";
import { GlassLensPill } from "#ui/glass/GlassLensPill";
import { joinClasses } from "#ui/glass/joinClasses";
import { useGlassHighlight } from "#ui/glass/useGlassHighlight";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import { useAppParts } from "../appParts";
import { listNavGroups, type NavGroup } from "../pages/listNavGroups";
import type { PageId } from "../pages/pageIds";
import { MascotSprite } from "../play/MascotSprite";
import { useUiMode } from "../store/useUiMode";
import "./navigation.css";

export interface NavigationProps {
  page: PageId;
  setPage: (page: PageId) => void;
}

/** The way to every page that the interface mode offers. A lens lies over the one that is shown. */
export function Navigation({ page, setPage }: NavigationProps) {
  const { pages } = useAppParts();
  const isSimple = useUiMode() === "simple";
  const list = useRef<HTMLElement>(null);
  const lens = useRef<HTMLDivElement>(null);
  const [highlighted, setHighlighted] = useState(page);
  useGlassHighlight(list, lens, highlighted, "y", [isSimple]);

  useEffect(() => {
    setHighlighted(page);
    list.current?.querySelector(`[data-page="${page}"]`)?.scrollIntoView({ block: "nearest" });
  }, [page]);

  const open = (id: PageId) => {
    // At once, so that the lens moves while the page is still loading.
    setHighlighted(id);
    setPage(id);
    // On to the page, whose first control is a whole navigation away.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    focusPageIfLost();
  };
  return (
    <nav ref={list} className={joinClasses("tavrek-nav", !isSimple && "is-full")}>
      {/* Comes first, so that names lie on it: bent by it, they couldn't be read. */}
      <GlassLensPill lensRef={lens} radius={isSimple ? 10 : 7} />
      {listNavGroups(pages, isSimple ? "simple" : "advanced").map((group) => (
        <NavGroupItems key={group.id} group={group} highlighted={highlighted} onOpen={open} />
      ))}
      <div className="tavrek-pet-corner">
        <MascotSprite size={64} pet title="tavrek" />
      </div>
    </nav>
  );
}

interface NavGroupItemsProps {
  group: NavGroup;
  highlighted: PageId;
  onOpen: (page: PageId) => void;
}

function NavGroupItems({ group, highlighted, onOpen }: NavGroupItemsProps) {
  return (
    <>
      {group.hasHeading !== false && (
        <span className="tavrek-label" title={group.title}>
          {group.label}
        </span>
      )}
      <ul aria-label={group.label}>
        {group.items.map(({ id, title, icon: Icon }) => (
          <li key={id}>
            <button
              type="button"
              className="tavrek-nav-item"
              data-page={id}
              data-glass-key={id}
              data-tour={`nav-${id}`}
              aria-current={id === highlighted ? "page" : undefined}
              onClick={() => onOpen(id)}
            >
              <Icon className="tavrek-icon" aria-hidden />
              {title}
            </button>
          </li>
        ))}
      </ul>
    </>
  );
}
