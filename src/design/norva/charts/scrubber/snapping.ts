import { type AxisConfig, type ChartScale, isBandScale, isNumericScale } from '../scales.ts'

/** The data index nearest to a horizontal pixel; 0 when there is none. */
export function findNearestIndex(
  pixelX: number,
  xScale: ChartScale,
  { data = [] }: AxisConfig,
  dataLength: number,
): number {
  if (isBandScale(xScale)) {
    const half = xScale.bandwidth() / 2
    return findNearest(
      pixelX,
      xScale.domain().map(category => {
        const start = xScale(category)
        return start === undefined ? undefined : start + half
      }),
    )
  }
  if (!isNumericScale(xScale)) return 0
  if (typeof data[0] === 'number') return findNearest(pixelX, data.map(Number).map(xScale))
  const index = Math.round(xScale.invert(pixelX))
  return Math.max(0, Math.min(index, dataLength - 1))
}

function findNearest(pixelX: number, pixels: readonly (number | undefined)[]): number {
  let nearest = 0
  let shortest = Number.POSITIVE_INFINITY
  pixels.forEach((pixel, index) => {
    if (pixel === undefined) return
    const distance = Math.abs(pixel - pixelX)
    if (distance >= shortest) return
    nearest = index
    shortest = distance
  })
  return nearest
}

export type SortedMagnet = { index: number; pixelX: number }

export function sortMagnets(
  magneticIndices: ReadonlySet<number>,
  getPixelForIndex: (index: number) => number | undefined,
): SortedMagnet[] {
  return [...magneticIndices]
    .flatMap(index => {
      const pixelX = getPixelForIndex(index)
      return pixelX === undefined ? [] : [{ index, pixelX }]
    })
    .sort((one, other) => one.pixelX - other.pixelX)
}

type Snapping = {
  /** Where the scrubber stands without magnets. */
  resolvedIndex: number
  pixelX: number
  sortedMagnets: readonly SortedMagnet[]
  /** Pixels within which a magnet attracts; 0 for never. */
  magnetRadius: number
}

export function snapToMagnet({ resolvedIndex, pixelX, sortedMagnets, magnetRadius }: Snapping) {
  if (magnetRadius <= 0) return resolvedIndex
  const position = findFirstAtOrRightOf(pixelX, sortedMagnets)
  const left = sortedMagnets[position - 1]
  const right = sortedMagnets[position]
  const distanceTo = (magnet: SortedMagnet | undefined) =>
    magnet ? Math.abs(magnet.pixelX - pixelX) : Number.POSITIVE_INFINITY

  const nearest = distanceTo(left) <= distanceTo(right) ? left : right
  return nearest && distanceTo(nearest) <= magnetRadius ? nearest.index : resolvedIndex
}

function findFirstAtOrRightOf(pixelX: number, magnets: readonly SortedMagnet[]): number {
  let low = 0
  let high = magnets.length
  while (low < high) {
    const middle = (low + high) >>> 1
    if ((magnets[middle]?.pixelX ?? 0) < pixelX) low = middle + 1
    else high = middle
  }
  return low
}
