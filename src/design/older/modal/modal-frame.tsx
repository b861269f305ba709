import * as Dialog from '@radix-ui/react-dialog'
import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { keyframes, styled } from 'styled-components'
import { FocusReturn } from '../../norva/surfaces/layers/focus-return.tsx'
import { isPopupOpen } from '../../norva/surfaces/layers/is-popup-open.ts'
import { keepFromOwner } from '../../norva/surfaces/layers/keep-from-owner.ts'
import { useDeviceBlocked } from '../motion/device-blocker.ts'

export type ModalFrameProps = {
  isOpened: boolean
  /** In the middle of the window, not at its top. */
  centered?: boolean | undefined
  /** In pixels, 400 by default; a smaller window makes it narrower. */
  width?: number | undefined
  /** The user wants it closed. The owner closes it. */
  onClose?: (() => void) | undefined
  /** Once for each time that it was shown. */
  onHide?: (() => void) | undefined
  /** Then only its own buttons close it. */
  preventBackdropClick?: boolean | undefined
  /** Escape closes it all the same. */
  closesOnEscape?: boolean | undefined
  children?: ReactNode
}

/**
 * A panel over the whole application. It closes at once, without a motion, because its data is gone
 * by then.
 */
export function ModalFrame({ isOpened, ...modal }: ModalFrameProps) {
  return isOpened ? <OpenModal {...modal} /> : null
}

function OpenModal(props: Omit<ModalFrameProps, 'isOpened'>) {
  const { centered = false, width = 400, onClose, onHide, children } = props
  const isDeviceBlocked = useDeviceBlocked()
  useAtEnd(onHide)

  function dismiss(isLocked = props.preventBackdropClick) {
    if (!isLocked && !isDeviceBlocked) onClose?.()
  }

  return (
    <Dialog.Root open>
      <Dialog.Portal>
        <Layer $centered={centered} data-curtain onClick={keepFromOwner}>
          {/* The first click of two may have led to a smaller step. */}
          <Backdrop onClick={({ detail }) => detail < 2 && dismiss()} />
          <Panel
            style={{ width }}
            aria-describedby={undefined}
            onOpenAutoFocus={focusPanel}
            onInteractOutside={event => event.preventDefault()}
            onEscapeKeyDown={event => {
              // Whatever comes of it, the layers below must not take it for theirs.
              event.preventDefault()
              if (!isPopupOpen()) dismiss(props.preventBackdropClick && !props.closesOnEscape)
            }}
          >
            <FocusReturn />
            {children}
          </Panel>
        </Layer>
      </Dialog.Portal>
    </Dialog.Root>
  )
}

function useAtEnd(callback: (() => void) | undefined) {
  const end = useEffectEvent(() => callback?.())
  useEffect(() => () => end(), [])
}

/** The panel itself, so that a second press of Enter does not press the close button. */
function focusPanel(event: Event) {
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
}

const appear = keyframes`
  from { opacity: 0; }
`

const Layer = styled.div<{ $centered: boolean }>`
  position: fixed;
  inset: 0;
  z-index: 100;
  display: grid;
  grid-template: minmax(0, 1fr) / minmax(0, 1fr);
  place-items: ${({ $centered }) => ($centered ? 'center' : 'start center')};
  padding: 24px 16px;
  color: ${({ theme }) => theme.colors.neutral.c90};
  animation: ${appear} 150ms ease-out;
  -webkit-app-region: no-drag;
`

/** Of several layers only the uppermost has a curtain, so that the page keeps its shade. */
const Backdrop = styled(Dialog.Overlay)`
  position: absolute;
  inset: 0;
  background: var(--background-canvas-overlay);
  backdrop-filter: blur(var(--backdrop-blur-sm));
  transition: opacity 150ms;

  ${Layer}:has(~ [data-curtain]:not([data-state='closed'])) > & {
    opacity: 0;
  }
`

const Panel = styled(Dialog.Content)`
  position: relative;
  display: flex;
  flex-direction: column;
  max-width: 100%;
  max-height: 100%;
  overflow: auto;
  border-radius: var(--border-radius-2xl);
  outline: none;
  background: var(--background-canvas-sheet);
`
