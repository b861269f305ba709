import { deepLinkProtocols } from '#core/browser/allowed-url.ts'

export type DeepLinks = {
  /** Command line arguments: the system hands links over as such. */
  openFromArguments(args: string[]): void
  open(url: string): void
  /** The page listens from now on, or no longer. */
  setPageReady(isReady: boolean): void
}

/** Links that come before the page listens wait for it. */
export function createDeepLinks(sendToPage: (url: string) => void): DeepLinks {
  let isPageReady = false
  let waiting: string[] = []

  const open = (url: string) => {
    if (!isDeepLink(url)) console.warn(`Not a link of this application: ${url}`)
    else if (isPageReady) sendToPage(url)
    else waiting.push(url)
  }

  return {
    open,
    openFromArguments(args) {
      for (const link of args.filter(isDeepLink)) open(link)
    },
    setPageReady(isReady) {
      isPageReady = isReady
      if (!isReady) return
      const links = waiting
      waiting = []
      for (const link of links) sendToPage(link)
    },
  }
}

export function isDeepLink(text: string): boolean {
  return URL.canParse(text) && deepLinkProtocols.includes(new URL(text).protocol)
}
