import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { styled } from 'styled-components'
import { Button } from '../buttons/button.tsx'
import { Text } from '../layout/text.tsx'

export type TabBarProps = {
  tabs: readonly string[]
  onIndexChange(index: number): void
  defaultIndex?: number | undefined
  /** Left out, the bar remembers the active tab itself. */
  index?: number | undefined
  /** For test ids, one for each tab. */
  ids?: readonly string[] | undefined
  withId?: boolean | undefined
  /** The first tab starts at the edge of the bar. */
  short?: boolean | undefined
  /** Tabs share the width of the bar. */
  fullWidth?: boolean | undefined
  /** A line below the bar. */
  separator?: boolean | undefined
  /** In pixels, as is `height`. */
  fontSize?: number | undefined
  height?: number | undefined
}

export function TabBar(props: TabBarProps) {
  const { tabs, onIndexChange, defaultIndex = 0, index, ids, withId, ...look } = props
  const { short = false, fullWidth, separator, fontSize = 16, height } = look
  const [ownIndex, setOwnIndex] = useState(defaultIndex)
  const activeIndex = index === undefined || Number.isNaN(index) ? ownIndex : index
  const bar = useRef<HTMLDivElement>(null)
  const underline = useUnderline(bar, short && activeIndex === 0)
  return (
    <Bar ref={bar} role="tablist" $height={height} $separator={separator}>
      {tabs.map((tab, position) => {
        const isActive = position === activeIndex
        return (
          <Tab
            key={tab}
            role="tab"
            aria-selected={isActive}
            data-testid={withId && ids?.[position] ? `${ids[position]}-tab` : undefined}
            onClick={() => {
              setOwnIndex(position)
              onIndexChange(position)
            }}
            $isActive={isActive}
            $isAtEdge={short && position === 0}
            $fullWidth={fullWidth}
          >
            <Text ff="Inter|SemiBold" fontSize={`${fontSize}px`}>
              {tab}
            </Text>
          </Tab>
        )
      })}
      {underline && <Underline style={underline} />}
    </Bar>
  )
}

type UnderlinePlace = { width: number; left: number; transform: string }

/** Lies under the label of the active tab, not under its padding. */
function useUnderline(bar: RefObject<HTMLElement | null>, isAtEdge: boolean) {
  const [place, setPlace] = useState<UnderlinePlace>()

  const measure = () => {
    const tab = bar.current?.querySelector<HTMLElement>('[aria-selected=true]')
    if (!tab) return setPlace(undefined)
    const left = isAtEdge ? 0 : tabPadding
    const width = tab.clientWidth - tabPadding - left
    const transform = `translateX(${tab.offsetLeft}px)`
    setPlace(last =>
      last?.width === width && last.left === left && last.transform === transform
        ? last
        : { width, left, transform },
    )
  }
  const measureLatest = useEffectEvent(measure)

  // Any drawing may have moved the tabs, and so may a new width of the window.
  useLayoutEffect(measure)
  useEffect(() => {
    if (!bar.current || typeof ResizeObserver === 'undefined') return
    const observer = new ResizeObserver(() => measureLatest())
    for (const element of [bar.current, ...bar.current.children]) observer.observe(element)
    return () => observer.disconnect()
  }, [bar])
  return place
}

const tabPadding = 16

const Bar = styled.div<{ $height: number | undefined; $separator: boolean | undefined }>`
  position: relative;
  display: flex;
  flex-shrink: 0;
  align-items: flex-end;
  height: ${({ theme, $height = theme.sizes.topBarHeight }) => $height}px;
  box-shadow: ${({ theme, $separator }) =>
    $separator ? `inset 0 -1px ${theme.colors.neutral.c40}` : 'none'};
`

type TabLook = { $isActive: boolean; $isAtEdge: boolean; $fullWidth: boolean | undefined }

const Tab = styled(Button)<TabLook>`
  && {
    flex-grow: ${({ $fullWidth }) => ($fullWidth ? 1 : 0)};
    flex-basis: ${({ $fullWidth }) => ($fullWidth ? 0 : 'auto')};
    justify-content: center;
    padding: 0 ${tabPadding}px 4px ${({ $isAtEdge }) => ($isAtEdge ? 0 : tabPadding)}px;
    border-radius: 0;
    color: ${({ theme, $isActive }) => theme.colors.neutral[$isActive ? 'c100' : 'c70']};
  }

  &&:is(:hover, :active, :focus) {
    background: none;
    color: ${({ theme, $isActive }) =>
      $isActive ? theme.colors.primary.c80 : theme.colors.neutral.c100};
  }
`

const Underline = styled.div`
  position: absolute;
  bottom: 0;
  height: 3px;
  background: ${({ theme }) => theme.colors.primary.c80};
  transition: all 0.3s ease-in-out;
`
