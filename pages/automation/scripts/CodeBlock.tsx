import { useLayoutEffect, useRef } from "react";

interface CodeBlockProps {
  label: string;
  /** Limits the height; the text scrolls inside. */
  size?: "small" | "large";
  /** Keeps the end in sight as text is added, unless the reader has scrolled away from it. */
  followsEnd?: boolean;
  children: string;
}

const END_TOLERANCE_PX = 8;

export function CodeBlock({ label, size, followsEnd, children }: CodeBlockProps) {
  const box = useRef<HTMLElement>(null);
  const isAtEnd = useRef(true);
  useLayoutEffect(() => {
    if (followsEnd && isAtEnd.current && box.current) box.current.scrollTop = box.current.scrollHeight;
  });
  return (
    <figure
      ref={box}
      aria-label={label}
      className="script-code-block"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
      tabIndex={0}
      data-size={size}
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        isAtEnd.current = scrollHeight - scrollTop - clientHeight < END_TOLERANCE_PX;
      }}
    >
      <pre>{children}</pre>
    </figure>
  );
}
