/*
 * Draws one group of navigation buttons under an optional heading. It keeps no state: its owner
 * says which page is highlighted, and a press only hands the page's id to onOpen.
 */
import type { NavGroup } from "../pages/listNavGroups";
import type { PageId } from "../pages/pageIds";

export interface NavGroupItemsProps {
  group: NavGroup;
  highlighted: PageId;
  onOpen: (page: PageId) => void;
}

/**
 * Only an explicit false hides the heading, so a group that doesn't set hasHeading shows one. The
 * list carries the label either way.
 */
export function NavGroupItems({ group, highlighted, onOpen }: NavGroupItemsProps) {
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
