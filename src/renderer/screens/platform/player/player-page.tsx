import type { ReactNode } from 'react'
import type { useMobileView } from './use-mobile-view.ts'

type Props = {
  topBar: ReactNode
  mobileView: ReturnType<typeof useMobileView>['mobileView']
  /** The app. */
  children: ReactNode
}

/** An app takes all of the page, or the width of a phone in its middle. */
export const PlayerPage = ({ topBar, mobileView, children }: Props) => (
  <div className="absolute inset-0 flex flex-col">
    {topBar}
    <div
      className="mx-auto min-h-0 w-full grow"
      style={{ maxWidth: mobileView.display ? mobileView.width || 355 : undefined }}
    >
      {children}
    </div>
  </div>
)
