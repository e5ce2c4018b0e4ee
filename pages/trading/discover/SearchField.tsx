import { LoaderCircle, Search, X } from "lucide-react";

export interface SearchFieldProps {
  text: string;
  onChange: (text: string) => void;
  placeholder: string;
  isBusy: boolean;
}

export function SearchField({ text, onChange, placeholder, isBusy }: SearchFieldProps) {
  return (
    <div className="tavrek-search">
      {isBusy ? (
        <LoaderCircle className="tavrek-icon is-busy" aria-hidden />
      ) : (
        <Search className="tavrek-icon" aria-hidden />
      )}
      <input
        type="text"
        className="tavrek-input"
        placeholder={placeholder}
        aria-label={placeholder}
        value={text}
        onChange={(event) => onChange(event.target.value)}
      />
      {text && (
        <button
          type="button"
          className="tavrek-btn-icon is-xs"
          aria-label="Clear the search"
          onClick={() => onChange("")}
        >
          <X className="tavrek-icon tavrek-icon-sm" aria-hidden />
        </button>
      )}
    </div>
  );
}
