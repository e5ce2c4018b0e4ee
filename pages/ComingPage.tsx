import { EmptyState } from "#ui/kit/EmptyState";
import { PageFrame } from "#ui/kit/PageFrame";
import type { PageProps } from "#ui/shell/pages/pageEntry";

/** Stands where a page is still to be built. */
export function ComingPage({ title }: PageProps) {
  return (
    <PageFrame title={title}>
      <EmptyState title="This page isn't built yet" description="It comes with a later version." />
    </PageFrame>
  );
}
