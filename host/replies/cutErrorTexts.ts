/** An exchange's own error page has thousands of characters: it would cover the window, and the buttons in it. */
const ERROR_MAX = 500;

/** Fields that say what went wrong, or why. */
const ERROR_FIELD =
  /^(?:message|errors?|reason|detail|note|result|fix|blocked|blockers|warnings|issues|fatalIssues)$|(?:Error|Note|Reason)$/;

/**
 * The value with the texts of its errors cut to what a window can show; `cut` gets the whole ones. Records are changed in
 * place, since replies can be megabytes long.
 */
export function cutErrorTexts(value: unknown, cut: string[], isError = false): unknown {
  if (typeof value === "string") {
    if (!isError || value.length <= ERROR_MAX) return value;
    cut.push(value);
    return `${value.slice(0, ERROR_MAX)}… (the rest is in the log)`;
  }
  if (Array.isArray(value)) {
    for (let index = 0; index < value.length; index++) {
      value[index] = cutErrorTexts(value[index], cut, isError);
    }
  } else if (typeof value === "object" && value) {
    const record = value as Record<string, unknown>;
    for (const name in record) {
      const item = record[name];
      if (typeof item === "object" || (typeof item === "string" && item.length > ERROR_MAX)) {
        record[name] = cutErrorTexts(item, cut, isError || ERROR_FIELD.test(name));
      }
    }
  }
  return value;
}
