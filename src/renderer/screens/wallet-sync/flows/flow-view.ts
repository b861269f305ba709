import { type Ref, useImperativeHandle } from 'react'
import type { AnalyticsPage } from './wallet-sync-analytics.ts'

/** What the drawer's back button calls. */
export type FlowHandle = { goBack(): void }

export type FlowViewProps = {
  /** From where the user came. */
  sourcePage: AnalyticsPage
  ref?: Ref<FlowHandle> | undefined
}

export function useGoBack(ref: Ref<FlowHandle> | undefined, goBack: () => void): void {
  useImperativeHandle(ref, () => ({ goBack }))
}
