import type { ReactNode } from "react";
import "./infoTile.css";

/** Names a thing and says in a line what it is. */
export function InfoTile({ title, body }: { title: ReactNode; body: ReactNode }) {
  return (
    <div className="tavrek-box tavrek-infotile">
      <b>{title}</b>
      <p className="tavrek-hint">{body}</p>
    </div>
  );
}
