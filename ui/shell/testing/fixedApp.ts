import { Store } from "#ui/state/store";
import type { AppSource } from "../store/appContexts";
import type { AppStoreValue } from "../store/appStoreValue";
import { EngineAnswers } from "../store/engineAnswers";

/** What host and engine know, as a test sets it. */
export class FixedApp extends Store<AppStoreValue> implements AppSource {
  readonly answers = new EngineAnswers(this);
}
