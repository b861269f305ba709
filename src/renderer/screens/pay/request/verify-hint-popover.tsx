import { type ReactNode, useEffect, useEffectEvent, useId, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import {
  KitPopover,
  KitPopoverAnchor,
  KitPopoverContent,
} from '#design/norva/menus/kit-popover.tsx'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { markReceiveVerifyHintSeen, selectHasSeenReceiveVerifyHint } from './verify-hint.slice.ts'

/** Milliseconds. The user should have seen what the hint is about. */
const HINT_DELAY = 500
const reported = {
  hint: 'verify address',
  buttonLocation: 'request',
  page: 'Request complete',
  flow: 'request',
}

type VerifyHint = { isShown: boolean; onGotIt(): void }

/** Due until the user has answered it once. */
export function useVerifyHint(isOpen: boolean): VerifyHint {
  const dispatch = useAppDispatch()
  const isDue = !useAppSelector(selectHasSeenReceiveVerifyHint) && isOpen
  const [isShown, setShown] = useState(false)
  if (isShown && !isDue) setShown(false)

  const show = useEffectEvent(() => {
    setShown(true)
    void track('hint_impression', reported)
  })
  useEffect(() => {
    if (!isDue) return
    const timer = setTimeout(() => show(), HINT_DELAY)
    return () => clearTimeout(timer)
  }, [isDue])

  return {
    isShown,
    onGotIt() {
      void track('button_clicked', { button: 'got it', ...reported })
      dispatch(markReceiveVerifyHintSeen())
    },
  }
}

/** Points at the button that has the device confirm the address. Only an answer closes it. */
export function VerifyHintPopover({
  isShown,
  onGotIt,
  children,
}: VerifyHint & { children: ReactNode }) {
  const { t } = useTranslation()
  const messageId = useId()
  return (
    <KitPopover open={isShown}>
      <KitPopoverAnchor>
        <div className={cn('flex', isShown && 'relative z-2')}>{children}</div>
      </KitPopoverAnchor>
      <KitPopoverContent
        side="top"
        align="end"
        aria-labelledby={messageId}
        data-testid="pay-request-receive-verify-hint"
        className="flex max-w-256 flex-col gap-12"
        onEscapeKeyDown={event => event.preventDefault()}
        onInteractOutside={event => event.preventDefault()}
      >
        <p id={messageId} className="body-3 whitespace-pre-line">
          {t('payTab.request.verifyHint.message')}
        </p>
        <ActionButton size="sm" className="self-end" onClick={onGotIt}>
          {t('payTab.request.verifyHint.gotIt')}
        </ActionButton>
      </KitPopoverContent>
    </KitPopover>
  )
}
