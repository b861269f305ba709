/** What the screen around an embedded app can do with it. */
export type WebviewApi = {
  /** Also brings back an app that ended. */
  reload(): void
  /** Goes to another page of the app. An address outside its domains is refused. */
  loadURL(url: string): void
  openDevTools(): void
}
