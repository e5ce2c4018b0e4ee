import { Children, type ReactNode } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";

export interface ListCardProps {
  title: string;
  /** Leads to the page that has them all. */
  onShowAll: () => void;
  emptyTitle: string;
  emptyText: string;
  /** The newest rows. */
  children: ReactNode;
}

export function ListCard({ title, onShowAll, emptyTitle, emptyText, children }: ListCardProps) {
  return (
    <Card
      header={
        <>
          <h3>{title}</h3>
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
          <EmptyState title={emptyTitle} description={emptyText} />
        </div>
      )}
    </Card>
  );
}
