/*
 * Renders a clickable column heading that shows the current sort and asks for the next one. The
 * sort itself belongs to the caller.
 */
import { ArrowDown, ArrowUp } from "lucide-react";
import { joinClasses } from "#ui/glass/joinClasses";
import type { DiscoverSortColumn } from "./discoverColumns";
import type { ListingSort } from "./sortListings";

export interface SortHeadingProps {
  column: DiscoverSortColumn;
  sort: ListingSort;
  onSort: (sort: ListingSort) => void;
}

/** The first click takes the column's own direction, each further one turns it round. */
export function SortHeading({ column, sort, onSort }: SortHeadingProps) {
  const { key, header, hint, isNumeric, ascendsFirst } = column;
  const isChosen = sort.key === key;
  const Arrow = sort.isAscending ? ArrowUp : ArrowDown;
  // With `ascendsFirst` false, clicks ask for descending, then ascending. Choosing another column
  // and coming back starts at descending again. An undefined aria-sort leaves the attribute out,
  // so only the chosen column announces a direction.
  return (
    <th
      className={isNumeric ? "is-num" : undefined}
      aria-sort={isChosen ? (sort.isAscending ? "ascending" : "descending") : undefined}
    >
      <button
        type="button"
        className={joinClasses("tavrek-sort", isChosen && "tavrek-ink")}
        title={hint}
        onClick={() => onSort({ key, isAscending: isChosen ? !sort.isAscending : ascendsFirst })}
      >
        {header}
        {isChosen && <Arrow className="tavrek-icon" aria-hidden />}
      </button>
    </th>
  );
}
