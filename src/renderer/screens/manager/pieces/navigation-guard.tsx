import { useContext, useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  type Location,
  parsePath,
  type To,
  UNSAFE_NavigationContext,
  useLocation,
} from 'react-router'
import { ConfirmModal, type ConfirmModalProps } from '#renderer/shell/dialogs/confirm-modal.tsx'
import { setNavigationLocked } from '#renderer/shell/store/application.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Props = Partial<Omit<ConfirmModalProps, 'isOpened' | 'onConfirm' | 'onReject' | 'onClose'>> & {
  /** While it is true, the user is asked before another page takes the place of this one. */
  when?: boolean
  /** Then nobody is asked: the user stays. */
  noModal?: boolean
  shouldBlockNavigation?(target: Location): boolean
}

type Leave = () => void

/** Its question's first button keeps the user here, the other one lets them go. */
export function NavigationGuard(props: Props) {
  const { when = false, noModal = false, shouldBlockNavigation = () => true, ...question } = props
  const [leave, setLeave] = useState<Leave | null>(null)
  if (!when && leave) setLeave(null)
  const dispatch = useAppDispatch()
  useEffect(() => {
    dispatch(setNavigationLocked(when))
    return () => void dispatch(setNavigationLocked(false))
  }, [dispatch, when])
  useBlockedNavigation(when, shouldBlockNavigation, way => !noModal && setLeave(() => way))

  if (noModal) return null
  const stay = () => setLeave(null)
  return (
    <ConfirmModal
      analyticsName="NavigationGuard"
      {...question}
      isOpened={leave !== null}
      onConfirm={stay}
      onClose={stay}
      onReject={() => {
        stay()
        leave?.()
      }}
    />
  )
}

function useBlockedNavigation(
  when: boolean,
  shouldBlock: (target: Location) => boolean,
  onBlocked: (leave: Leave) => void,
) {
  const { navigator } = useContext(UNSAFE_NavigationContext)
  const route = useLocation()
  const position = useRef<number | undefined>(undefined)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page has its own position
  useEffect(() => {
    position.current = readPosition()
  }, [route])
  const isBlocked = useEffectEvent((to: To) => shouldBlock(toLocation(to)))
  const report = useEffectEvent(onBlocked)

  // The router has no hook that could hold it back, and its own steps fire no event.
  useEffect(() => {
    if (!when) return
    const { push, replace } = navigator
    const guard =
      (go: typeof push): typeof push =>
      (to, ...rest) =>
        isBlocked(to) ? report(() => go(to, ...rest)) : go(to, ...rest)
    Object.assign(navigator, { push: guard(push), replace: guard(replace) })
    return () => void Object.assign(navigator, { push, replace })
  }, [when, navigator])

  // The browser's own steps back and forward are taken already: they are taken back.
  useEffect(() => {
    if (!when) return
    let nextStep: 'guard' | 'hide' | 'pass' = 'guard'
    let steps = 0
    function take(steps: number, as: 'hide' | 'pass') {
      nextStep = as
      window.history.go(steps)
    }
    function guardStep(event: PopStateEvent) {
      const kind = nextStep
      nextStep = 'guard'
      if (kind === 'pass') return
      if (kind === 'guard' && !isBlocked(window.location.hash.slice(1) || '/')) return
      // The router never hears of it.
      event.stopImmediatePropagation()
      if (kind === 'hide') return report(() => take(steps, 'pass'))
      // An address that somebody typed has no position: it comes after this page.
      steps = (readPosition() ?? Number.NaN) - (position.current ?? 0) || 1
      take(-steps, 'hide')
    }
    window.addEventListener('popstate', guardStep, true)
    return () => window.removeEventListener('popstate', guardStep, true)
  }, [when])
}

/** The router counts the pages of the window's history. */
const readPosition = (): number | undefined => window.history.state?.idx

function toLocation(to: To): Location {
  const { pathname = '/', search = '', hash = '' } = typeof to === 'string' ? parsePath(to) : to
  return { pathname, search, hash, state: null, key: 'navigation-guard' }
}
