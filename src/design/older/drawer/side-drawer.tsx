import { FocusScope } from '@radix-ui/react-focus-scope'
import {
  type CSSProperties,
  type ReactNode,
  type SyntheticEvent,
  useEffect,
  useId,
  useLayoutEffect,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import { styled } from 'styled-components'
import { useIsModalOrDialogOpen } from '../../host/host.ts'
import { FocusReturn } from '../../norva/surfaces/layers/focus-return.tsx'
import { keepFromOwner } from '../../norva/surfaces/layers/keep-from-owner.ts'
import type { StyleProperties } from '../kit/theme/style-properties.ts'
import { Box } from '../layout/box.tsx'
import { useDeviceBlocked } from '../motion/device-blocker.ts'
import { SideDrawerHeader, type SideDrawerHeaderProps } from './side-drawer-header.tsx'
import { type TransitionPhase, useTransitionPhase } from './use-transition-phase.ts'

export type DrawerCloseEvent = KeyboardEvent | SyntheticEvent

export type SideDrawerProps = StyleProperties &
  Omit<SideDrawerHeaderProps, 'titleId'> & {
    children?: ReactNode
    isOpen?: boolean | undefined
    /** Where it moves to as it opens: "left" comes from the right edge. */
    direction?: 'right' | 'left' | undefined
    /** Then neither Escape nor the overlay closes it. */
    preventBackdropClick?: boolean | undefined
    forceDisableFocusTrap?: boolean | undefined
    shouldRestoreFocusOnClose?: boolean | undefined
    /** Of the panel, as the style properties are. */
    style?: CSSProperties | undefined
  }

/** It rests before it slides in, and stays for a while after it has slid out. */
const durations = { enter: 250, exit: 750, appears: true }

/** A panel that slides in over the whole window. Its owner closes it. */
export function SideDrawer({
  children,
  isOpen = false,
  onRequestClose,
  onRequestBack,
  direction = 'right',
  title,
  preventBackdropClick = false,
  forceDisableFocusTrap = false,
  shouldRestoreFocusOnClose = true,
  closeButtonComponent,
  ...panel
}: SideDrawerProps) {
  const phase = useTransitionPhase(isOpen, durations)
  const titleId = useId()
  const isLayerAbove = useIsModalOrDialogOpen()
  const isLocked = useDeviceBlocked() || preventBackdropClick
  useEscape(isOpen && !isLocked ? onRequestClose : undefined)

  const [panelElement, setPanelElement] = useState<HTMLElement | null>(null)
  const headingId = useHeadingId(title ? null : panelElement)
  usePageOutOfReach(isOpen && phase !== 'exited')

  const root = document.getElementById('modals')
  if (phase === 'exited' || !root) return null

  const trapsFocus = isOpen && !forceDisableFocusTrap && !isLayerAbove
  return createPortal(
    <FocusScope
      asChild
      loop={trapsFocus}
      trapped={trapsFocus}
      onMountAutoFocus={event => isLayerAbove && event.preventDefault()}
      onUnmountAutoFocus={event => event.preventDefault()}
    >
      <Layer
        inert={!isOpen}
        data-curtain={isOpen || undefined}
        role="dialog"
        aria-modal={isOpen}
        aria-labelledby={title ? titleId : headingId}
        onClick={keepFromOwner}
      >
        {isOpen && <FocusReturn isWanted={shouldRestoreFocusOnClose} />}
        <Panel
          as="section"
          ref={setPanelElement}
          bg="background.card"
          {...panel}
          $phase={phase}
          $direction={direction}
        >
          <SideDrawerHeader
            title={title}
            titleId={titleId}
            onRequestClose={onRequestClose}
            onRequestBack={onRequestBack}
            closeButtonComponent={closeButtonComponent}
          />
          {children}
        </Panel>
        <Overlay
          $phase={phase}
          data-testid="drawer-overlay"
          // The first click of two may have opened it.
          onClick={event => !isLocked && event.detail < 2 && onRequestClose?.(event)}
        />
      </Layer>
    </FocusScope>,
    root,
  )
}

let openDrawerCount = 0

/** The keyboard and screen readers would otherwise walk on through what the drawer covers. */
function usePageOutOfReach(isOpen: boolean) {
  // At once: a page that takes the place of the drawer may begin with a field that takes the focus.
  useLayoutEffect(() => {
    if (!isOpen) return
    const count = (change: 1 | -1) => {
      openDrawerCount += change
      document.getElementById('root')?.toggleAttribute('inert', openDrawerCount > 0)
    }
    count(1)
    return () => count(-1)
  }, [isOpen])
}

/** Of the first heading in the panel, whose content changes as the user goes on. */
function useHeadingId(panel: HTMLElement | null): string | undefined {
  const ownId = useId()
  const [id, setId] = useState<string>()
  useEffect(() => {
    if (!panel) return
    const find = () => {
      const heading = panel.querySelector('h1, h2, h3, [role=heading]')
      if (heading && !heading.id) heading.id = ownId
      setId(heading?.id)
    }
    find()
    const observer = new MutationObserver(find)
    observer.observe(panel, { childList: true, subtree: true })
    return () => observer.disconnect()
  }, [panel, ownId])
  return id
}

function useEscape(onEscape: SideDrawerProps['onRequestClose']) {
  useEffect(() => {
    if (!onEscape) return
    function listen(event: KeyboardEvent) {
      // What lies above the drawer, or has a list open inside it, has taken the key by now.
      if (event.key !== 'Escape' || event.defaultPrevented) return
      event.preventDefault()
      onEscape?.(event)
    }
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [onEscape])
}

const Layer = styled.div`
  position: fixed;
  inset: 0;
  z-index: 50;
  overflow: hidden;
  outline: none;
  color: ${({ theme }) => theme.colors.neutral.c90};
  -webkit-app-region: no-drag;
`

type Motion = { $phase: TransitionPhase; $direction: 'right' | 'left' }

const Panel = styled(Box)<Motion>`
  position: absolute;
  top: 0;
  bottom: 0;
  ${({ $direction }) => ($direction === 'right' ? 'left' : 'right')}: 0;
  z-index: 1;
  box-sizing: border-box;
  width: 80%;
  max-width: 500px;
  overflow: hidden;
  transform: translateX(${getOffset});
  transition: transform 250ms ease-out;
  will-change: transform;
  -webkit-app-region: no-drag;
`

function getOffset({ $phase, $direction }: Motion) {
  if ($phase === 'entered') return 0
  return $direction === 'right' ? '-100%' : '100%'
}

const Overlay = styled.div<Pick<Motion, '$phase'>>`
  position: absolute;
  inset: 0;
  background: var(--background-canvas-overlay);
  opacity: ${({ $phase }) => ($phase === 'entered' ? 1 : 0)};
  transition: opacity 250ms ease-out;
  will-change: opacity;

  /* A dialog above brings its own. */
  body:has(> [data-curtain]:not([data-state='closed'])) & {
    opacity: 0;
  }
`
