/** What the screen around an embedded app must know of it. */
export type WebviewState = {
  /** Where the app is now. */
  url: string
  loading: boolean
  isAppUnavailable: boolean
}

export const initialWebviewState: WebviewState = {
  url: '',
  loading: false,
  isAppUnavailable: false,
}
