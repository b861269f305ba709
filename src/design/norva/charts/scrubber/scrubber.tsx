import {
  type KeyboardEvent,
  type PointerEvent,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useState,
} from 'react'
import { createSafeContext } from '../../foundations/safe-context.tsx'
import { useCartesianChart } from '../chart-context.ts'
import { chartLook } from '../chart-look.ts'
import { useMagneticSnapshot } from './magnetic-points.tsx'
import {
  getScrubberOverlayRect,
  getXPixelForIndex,
  getYPixelForIndex,
} from './scrubber-geometry.ts'
import { findNearestIndex, snapToMagnet, sortMagnets } from './snapping.ts'
import { type GetTooltipContent, resolveTooltipContent } from './tooltip-content.ts'

type ScrubberState = { index: number; pixelX: number }

const [ScrubberProvider, useScrubber] = createSafeContext<ScrubberState>('Scrubber')

export type ScrubberProps = {
  'aria-label': string
  /** Reads out a data index, for those who do not see the chart. */
  getValueText(index: number): string
  /** Gets nothing when the scrubber leaves the chart. */
  onScrub?(index: number | undefined): void
  getTooltipContent?: GetTooltipContent
  /** Pixels within which a magnetic point attracts the pointer. */
  magnetRadius?: number
}

/** Follows the pointer over the chart from one data index to the next, and the arrow keys. */
export function Scrubber({
  'aria-label': label,
  getValueText,
  onScrub,
  getTooltipContent,
  magnetRadius = 12,
}: ScrubberProps) {
  const chart = useCartesianChart({ consumerName: 'Scrubber', contextRequired: true })
  const { drawingArea, getXScale, getXAxisConfig, seriesMap } = chart
  const sortedMagnets = useSortedMagnets()
  const [chosenIndex, setIndex] = useState<number>()

  const dataLength = Math.max(0, ...[...seriesMap.values()].map(({ data }) => data.length))
  const last = dataLength - 1
  const index = chosenIndex !== undefined && chosenIndex <= last ? chosenIndex : undefined
  useAtScrubEnd(index !== undefined, () => onScrub?.(undefined))

  const xScale = getXScale()
  if (!xScale || last < 0) return null

  const scrubTo = (next: number | undefined) => {
    if (next === index) return
    setIndex(next)
    if (next !== undefined) onScrub?.(next)
  }
  const followPointer = (event: PointerEvent<SVGRectElement>) => {
    const chartLeft = event.currentTarget.ownerSVGElement?.getBoundingClientRect().left ?? 0
    const pixelX = event.clientX - chartLeft
    const resolvedIndex = findNearestIndex(pixelX, xScale, getXAxisConfig(), dataLength)
    scrubTo(snapToMagnet({ resolvedIndex, pixelX, sortedMagnets, magnetRadius }))
  }
  const followKeys = (event: KeyboardEvent) => {
    const target = findKeyTarget(event.key, index ?? last, last)
    if (target !== undefined) scrubTo(target)
    else if (event.key === 'Escape' && index !== undefined) scrubTo(undefined)
    else return
    event.preventDefault()
  }

  const pixelX =
    index === undefined ? undefined : getXPixelForIndex(index, getXScale, getXAxisConfig())
  return (
    <>
      {index !== undefined && pixelX !== undefined && (
        <ScrubberProvider value={{ index, pixelX }}>
          <ScrubberLine />
          <ScrubberMarkers />
          <ScrubberTooltip getContent={getTooltipContent} />
        </ScrubberProvider>
      )}
      <rect
        {...drawingArea}
        fill="transparent"
        role="slider"
        tabIndex={0}
        aria-label={label}
        aria-valuemin={0}
        aria-valuemax={last}
        aria-valuenow={index ?? last}
        aria-valuetext={getValueText(index ?? last)}
        className="touch-pan-y rounded-sm outline-focus focus-visible:outline-2"
        onPointerMove={followPointer}
        onPointerDown={followPointer}
        onPointerLeave={() => scrubTo(undefined)}
        onPointerCancel={() => scrubTo(undefined)}
        onKeyDown={followKeys}
        onBlur={() => scrubTo(undefined)}
      />
    </>
  )
}

/** Also when the data under the pointer goes, or the whole chart. */
function useAtScrubEnd(isScrubbing: boolean, callback: () => void) {
  const end = useEffectEvent(callback)
  useLayoutEffect(() => (isScrubbing ? () => end() : undefined), [isScrubbing])
}

/** Sorted once for each change of the set or the scale, not for each move of the pointer. */
function useSortedMagnets() {
  const { getXScale, getXAxisConfig } = useCartesianChart({
    consumerName: 'Scrubber',
    contextRequired: true,
  })
  const { version, getMagneticPoints } = useMagneticSnapshot({
    consumerName: 'Scrubber',
    contextRequired: true,
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the set is the same, its version tells
  return useMemo(
    () =>
      sortMagnets(getMagneticPoints(), index =>
        getXPixelForIndex(index, getXScale, getXAxisConfig()),
      ),
    [version, getMagneticPoints, getXScale, getXAxisConfig],
  )
}

function findKeyTarget(key: string, index: number, last: number): number | undefined {
  const targets: Record<string, number> = {
    ArrowLeft: index - 1,
    ArrowDown: index - 1,
    ArrowRight: index + 1,
    ArrowUp: index + 1,
    Home: 0,
    End: last,
  }
  const target = targets[key]
  return target === undefined ? undefined : Math.max(0, Math.min(target, last))
}

/** The line, and the page's colour over whatever lies behind it. */
function ScrubberLine() {
  const { pixelX } = useScrubber({ consumerName: 'ScrubberLine', contextRequired: true })
  const { drawingArea } = useCartesianChart({ consumerName: 'ScrubberLine', contextRequired: true })
  const { y, height } = drawingArea
  return (
    <>
      <rect {...getScrubberOverlayRect(pixelX, drawingArea)} fill={chartLook.colors.overlay} />
      <line
        x1={pixelX}
        x2={pixelX}
        y1={y}
        y2={y + height}
        stroke={chartLook.colors.lineColor}
        strokeWidth={chartLook.strokeWidths.hairline}
      />
    </>
  )
}

function ScrubberMarkers() {
  const { index, pixelX } = useScrubber({ consumerName: 'ScrubberMarkers', contextRequired: true })
  const { seriesMap, getYScale } = useCartesianChart({
    consumerName: 'ScrubberMarkers',
    contextRequired: true,
  })
  return [...seriesMap.values()].map(({ id, data, stroke }) => {
    const y = getYPixelForIndex(index, data, getYScale)
    return (
      y !== undefined && (
        <circle
          key={id}
          cx={pixelX}
          cy={y}
          r={chartLook.marker.radius + chartLook.marker.ring / 2}
          fill={stroke || chartLook.colors.stroke}
          stroke={chartLook.colors.page}
          strokeWidth={chartLook.marker.ring}
        />
      )
    )
  })
}

/** Stands on the side of the line that has more room. */
function ScrubberTooltip({ getContent }: { getContent: GetTooltipContent | undefined }) {
  const { index, pixelX } = useScrubber({ consumerName: 'ScrubberTooltip', contextRequired: true })
  const { drawingArea } = useCartesianChart({
    consumerName: 'ScrubberTooltip',
    contextRequired: true,
  })
  const content = resolveTooltipContent(getContent, index)
  if (!content) return null

  const { items, resolvedTitle, offset = chartLook.scrubber.tooltipOffset, minWidth } = content
  const isOnRight = pixelX < drawingArea.x + drawingArea.width / 2
  return (
    <foreignObject
      x={isOnRight ? pixelX + offset : pixelX - offset}
      y={drawingArea.y}
      width={1}
      height={1}
      className="pointer-events-none overflow-visible"
    >
      <div
        aria-hidden="true"
        className="w-max rounded-sm bg-interactive px-12 py-8 body-3 text-on-interactive tabular-nums"
        style={{ minWidth, transform: isOnRight ? undefined : 'translateX(-100%)' }}
      >
        {resolvedTitle && <p className="mb-4 body-3-semi-bold">{resolvedTitle}</p>}
        {items.map(({ label, value, color }) => (
          <p key={label} className="flex items-center justify-between gap-12">
            <span className="flex items-center gap-6">
              {color && <span className="size-8 rounded-full" style={{ background: color }} />}
              {label}
            </span>
            {value}
          </p>
        ))}
      </div>
    </foreignObject>
  )
}
