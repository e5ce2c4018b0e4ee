export function UnsavedMark() {
  return (
    <span className="tavrek-warn" title="Unsaved changes">
      {" •"}
    </span>
  );
}
