import { useState } from 'react'
import { createPortal } from 'react-dom'
import { shallowEqual } from 'react-redux'
import { css, keyframes, styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { openInformationCenter } from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { ToastCard, type ToastCardProps } from './toast-card.tsx'
import { type ToastIcon, useToasts } from './toast-provider.tsx'
import { usePaymentNotices } from './use-payment-notices.ts'

const GROUP_DURATION = 10_000
/** What the user has just done needs no answer. */
const SUCCESS_DURATION = 4000

/** What has just happened elsewhere, in the corner of the window. */
export function Toaster() {
  const card = useShownToast()
  // The last one is still drawn while it leaves.
  const [drawn, setDrawn] = useState(card)
  if (card && card.id !== drawn?.id) setDrawn(card)
  const shown = card ?? drawn

  // Beside the page, which is out of reach while a drawer covers it.
  return createPortal(
    <div role="status" aria-live="polite" className="fixed end-24 bottom-24 z-toast w-400">
      {shown && (
        <Growing
          key={shown.id}
          inert={!card}
          $isLeaving={!card}
          onAnimationEnd={event =>
            !card && event.target === event.currentTarget && setDrawn(undefined)
          }
        >
          <div>
            <ToastCard {...shown} />
          </div>
        </Growing>
      )}
    </div>,
    document.body,
  )
}

const selectUnanswered = (state: RendererState): string[] =>
  accountsSelector(state)
    .flatMap(({ pendingOperations }) => pendingOperations)
    .flatMap(({ hash, sending }) => (sending ? hash : []))

function useShownToast(): ToastCardProps | undefined {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { toasts: all, dismissToast } = useToasts()
  const open = useAppSelector(selectUnanswered, shallowEqual)
  const toasts = all.filter(({ unanswered }) => !unanswered || open.includes(unanswered))
  const { notices, closeNotice } = usePaymentNotices()
  const onDismiss = (id: string) => {
    dismissToast(id)
    closeNotice(id)
  }
  const find = (icon: ToastIcon) => toasts.find(toast => toast.icon === icon)
  // A notice may stand there for days. What the user has just done comes before it, for a moment.
  const single = find('warning') ?? (notices[0] && (find('success') ?? notices[0]))
  const first = single ?? toasts[0]
  if (!first) return undefined
  const own = first.icon === 'success' && { duration: SUCCESS_DURATION }
  // What went wrong is never hidden among the news.
  if (single || toasts.length === 1) return { ...first, ...own, onDismiss }
  return {
    id: toasts.map(({ id }) => id).join(),
    duration: GROUP_DURATION,
    icon: 'info',
    title: t('toastOverlay.groupedToast.text', { count: toasts.length }),
    cta: t('toastOverlay.groupedToast.cta'),
    dismissable: false,
    callback: () => dispatch(openInformationCenter('announcement')),
    onDismiss,
  }
}

const grow = keyframes`
  from { grid-template-rows: 0fr; opacity: 0; }
`
const shrink = keyframes`
  to { grid-template-rows: 0fr; opacity: 0; }
`

const Growing = styled.div<{ $isLeaving: boolean }>`
  display: grid;
  grid-template-rows: 1fr;
  animation: ${({ $isLeaving }) => ($isLeaving ? css`${shrink} 1s forwards` : css`${grow} 1s`)};

  > div {
    min-width: 0; /* a long text is cut, and does not leave the window */
    min-height: 0;
    overflow: clip;
    overflow-clip-margin: 16px; /* room for the shadow */
  }

  @media (prefers-reduced-motion) {
    animation-duration: 1ms;
  }
`
