import {
  type CSSProperties,
  memo,
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { styled } from 'styled-components'
import { debounce } from '../../norva/foundations/debounce.ts'
import { useLoadUntilFull } from '../../norva/foundations/use-load-until-full.ts'
import { useScrollStop } from '../../norva/surfaces/layers/use-scroll-stop.ts'
import { Box } from '../../older/layout/box.tsx'

export type ScrollLoadingListProps<Item> = {
  data: Item[]
  renderItem(item: Item, index: number, list: Item[]): ReactNode
  noResultPlaceholder?: ReactNode
  /** Pixels above the end from which more items come. */
  scrollEndThreshold?: number | undefined
  /** Items that come at once. */
  bufferSize?: number | undefined
  /** Near the end of the data: for a list of which a server knows more. */
  onEnd?: (() => void) | undefined
  style?: CSSProperties | undefined
}

function List<Item>(props: ScrollLoadingListProps<Item>) {
  const { data, renderItem, noResultPlaceholder, onEnd, style } = props
  const { scrollEndThreshold = 200, bufferSize = 20 } = props
  const container = useRef<HTMLDivElement>(null)
  const [shown, showNext, start] = useShownItems(data, bufferSize)
  const showMore = shown.length < data.length ? showNext : onEnd

  // biome-ignore lint/correctness/useExhaustiveDependencies: another list starts at its top
  useLayoutEffect(() => {
    if (container.current) container.current.scrollTop = 0
  }, [start, bufferSize])

  useLoadUntilFull(container, { content: shown, loadMore: showMore })

  const onScroll = useMemo(() => {
    const loadNearEnd = () => {
      const list = container.current
      if (!list) return
      const isNearEnd = list.scrollTop + list.offsetHeight >= list.scrollHeight - scrollEndThreshold
      if (isNearEnd) showMore?.()
    }
    return debounce(loadNearEnd, 50)
  }, [scrollEndThreshold, showMore])
  useEffect(() => () => onScroll.cancel(), [onScroll])

  return (
    <ScrollArea
      ref={container}
      tabIndex={useScrollStop(container)}
      style={style}
      onScroll={onScroll}
    >
      {shown.map((item, index) => renderItem(item, index, shown))}
      {data.length === 0 && noResultPlaceholder}
    </ScrollArea>
  )
}

/** Renders a long list page by page, as the user comes near its end. */
export const ScrollLoadingList = memo(List) as typeof List

/**
 * The first items of the list, and more with each call, until another list is given. One that has only
 * grown goes on where it was. `start` stays the same as long as the list does.
 */
function useShownItems<Item>(
  data: Item[],
  bufferSize: number,
): [shown: Item[], showMore: () => void, start: Item[]] {
  const [state, setState] = useState({ data, bufferSize, count: bufferSize, start: data })
  const isCurrent = state.data === data && state.bufferSize === bufferSize
  const current = isCurrent ? state : startOrGoOn(state, data, bufferSize)
  if (!isCurrent) setState(current)
  const { count, start } = current

  const shown = useMemo(() => data.slice(0, count), [data, count])
  const showMore = useCallback(
    () =>
      setState(state => ({
        ...state,
        count: Math.min(state.data.length, state.count + state.bufferSize),
      })),
    [],
  )
  return [shown, showMore, start]
}

type Shown<Item> = { data: Item[]; bufferSize: number; count: number; start: Item[] }

function startOrGoOn<Item>(before: Shown<Item>, data: Item[], bufferSize: number): Shown<Item> {
  const hasGrown =
    before.data.length > 0 &&
    before.data.length < data.length &&
    before.data.every((item, index) => item === data[index])
  return hasGrown
    ? { ...before, data, bufferSize, count: before.count + bufferSize }
    : { data, bufferSize, count: bufferSize, start: data }
}

const ScrollArea = styled(Box).attrs(({ theme }) => ({
  pl: theme.overflow.trackSize,
  mb: -40,
}))`
  ${({ theme }) => theme.overflow.yAuto}
`
