// Contract first: the bodies follow. `WebView.vue` shows a document; this is the document's side.
const pending = (): never => {
  throw new Error('not there yet')
}

/** What `WebView.vue` offers through its reference. */
export interface WebViewHandle {
  /** Runs a named function of the document, if it has one. Only for our own documents. */
  call(hook: string, ...data: unknown[]): void
  canGoBack(): boolean
  back(): void
  reload(): void
}

export const host = {
  /** In the phone's web view, or in an ordinary browser. */
  isPhone: (): boolean => pending(),
  /** Resolves once the phone's side answers; at once in a browser. */
  ready: async (): Promise<void> => pending(),
  statusBarHeight: (): number => pending(),
  safeArea: (): { top: number; right: number; bottom: number; left: number } => pending(),
  postMessage: (_message: unknown): void => pending(),
  goBack: (): void => pending(),
  /** Functions the phone may run by name. */
  expose: (_hook: string, _run: (...data: unknown[]) => void): (() => void) => pending(),
}
