import { Card } from "#ui/kit/Card";
import { LoadingNote } from "#ui/kit/LoadingNote";
import "./records.css";

/** Stands in for a record that is not read yet, or can't be. */
export function AbsentRecord({ isLoading }: { isLoading: boolean }) {
  return <Card className="tavrek-record-absent">{isLoading ? <LoadingNote /> : "Unavailable."}</Card>;
}
