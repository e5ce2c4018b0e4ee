/*
 * Draws a controlled search box: the text comes from the owner, and typing and clearing both go
 * back through onChange.
 */
import { Search, X } from "lucide-react";
import { BusyIcon } from "#ui/kit/BusyIcon";
import { IconButton } from "#ui/kit/IconButton";

export interface SearchFieldProps {
  text: string;
  onChange: (text: string) => void;
  placeholder: string;
  isBusy: boolean;
}

export function SearchField({ text, onChange, placeholder, isBusy }: SearchFieldProps) {
  // The placeholder is also the accessible name, as there is no visible label. With an empty text
  // the clear button is not rendered.
  return (
    <div className="tavrek-search">
      {isBusy ? <BusyIcon /> : <Search className="tavrek-icon" aria-hidden />}
      <input
        type="text"
        className="tavrek-input"
        placeholder={placeholder}
        aria-label={placeholder}
        value={text}
        onChange={(event) => onChange(event.target.value)}
      />
      {text && <IconButton icon={X} label="Clear the search" isSmall onClick={() => onChange("")} />}
    </div>
  );
}
