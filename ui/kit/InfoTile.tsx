import type { ReactNode } from "react";
import "./infoTile.css";

/** A title with one line of explanation. */
export function InfoTile({ title, body }: { title: ReactNode; body: ReactNode }) {
  return (
    <div className="tavrek-box tavrek-infotile">
      <b>{title}</b>
      <p className="tavrek-hint">{body}</p>
    </div>
  );
}
