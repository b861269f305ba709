import type { ComponentType } from 'react'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import type { TutorialScreenId } from '../tutorial/tutorial-flows.ts'
import {
  ExistingRecoveryPhraseWarningPanel,
  type HelpDrawerProps,
  PinHelpDrawer,
  RecoverySeedDrawer,
  WhereToHideDrawer,
} from './help-drawers.tsx'

const drawers: Partial<Record<TutorialScreenId, ComponentType<HelpDrawerProps>>> = {
  pinCode: PinHelpDrawer,
  newRecoveryPhrase: RecoverySeedDrawer,
  existingRecoveryPhrase: ExistingRecoveryPhraseWarningPanel,
  hideRecoveryPhrase: WhereToHideDrawer,
  quiz: RecoverySeedDrawer,
}

/** What there is to know about the screen. `onNext` follows when the user has read it. */
export function openHelpDrawer(screen: TutorialScreenId, onNext?: () => void): void {
  const close = () => setDrawer()
  setDrawer(
    drawers[screen],
    {
      handleNextInDrawer: () => {
        close()
        onNext?.()
      },
    },
    { onRequestClose: close, direction: 'left' },
  )
}
