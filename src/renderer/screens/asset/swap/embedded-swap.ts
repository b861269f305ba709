import { type ComponentType, createContext } from 'react'

/** What a swap app that stands beside a page starts with: the state of the route "/swap". */
export type SwapInitialState = {
  defaultAmountFrom: string
  from: string
  defaultAccountId?: string
}

type SwapWebViewProps<Manifest = unknown> = {
  manifest: Manifest
  isEmbedded: boolean
  Loader: ComponentType<{ isLoading: boolean }>
  initialState?: SwapInitialState | undefined
}

/** What the swap room supplies, so that pages can show the swap app beside them. */
export type EmbeddedSwap = {
  SwapWebView: ComponentType<SwapWebViewProps>
  SwapWebViewLoader: ComponentType<{ isLoading: boolean }>
  /** The swap app that the configuration names; one that the user added comes first. */
  useSwapManifest(): { manifest: unknown; isLoading: boolean; refresh(): void }
}

/** Without it there is no swap app, and nothing stands beside the pages. */
export const EmbeddedSwapContext = createContext<EmbeddedSwap | undefined>(undefined)
