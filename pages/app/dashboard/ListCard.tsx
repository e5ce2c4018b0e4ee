/*
 * Frames a short list with a title, its age and a button to the full page. The caller supplies the
 * rows, while the card itself looks up how the reading of that list went, so that an empty list
 * can be told from one that is loading or failed.
 */
import { Children, type ReactNode } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { useApp } from "#ui/shell/store/useApp";

export interface ListCardProps {
  title: string;
  /** Leads to the page that has them all. */
  onShowAll: () => void;
  /** Where the rows come from. */
  list: "positions" | "signals";
  /**
   * Used only when there are no rows, and handed on along with the loading state and the error.
   */
  emptyTitle: string;
  emptyText: string;
  /** The newest rows. */
  children: ReactNode;
}

/**
 * Children.count also counts null or false inside an array, so callers have to filter before they
 * map; otherwise an empty list would pass for a filled one.
 */
export function ListCard({ title, onShowAll, list, emptyTitle, emptyText, children }: ListCardProps) {
  // The list's name is part of the store key: "signals" reads signalsStatus. A new list therefore
  // needs a status field named the same way.
  const { isLoaded, error, asOf } = useApp((app) => app[`${list}Status`]);
  return (
    <Card
      className="is-column tavrek-dashboard-card"
      header={
        <>
          <h3>{title}</h3>
          <AsOf at={asOf} />
          <GlassButton isSmall aria-label={`View all of ${title}`} onClick={onShowAll}>
            View all
          </GlassButton>
        </>
      }
    >
      {Children.count(children) > 0 ? (
        <ul className="tavrek-rows">{children}</ul>
      ) : (
        <div className="tavrek-card-body">
          <EmptyList isLoaded={isLoaded} error={error} title={emptyTitle} description={emptyText} />
        </div>
      )}
    </Card>
  );
}
