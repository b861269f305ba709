/** What a preload script finds as `globalThis.desktopIpc`, in the wallet's page. */
export type PageIpc = {
  /** Values cross as JSON. An error keeps its name, message and own fields. */
  invoke(channel: string, ...args: unknown[]): Promise<unknown>
  on(channel: string, listener: (...args: unknown[]) => void): () => void
  /** The long lists of large answers come late. The page stands still for one that it reads before. */
  untilListsRead(): Promise<void>
}

declare global {
  var desktopIpc: PageIpc | undefined
}
