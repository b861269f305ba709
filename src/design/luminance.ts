import { rgb } from 'd3-color'

/** From 0 for black to 1 for white, as the eye sees it. */
export function getLuminance(color: string): number {
  const { r, g, b } = rgb(color)
  const [red, green, blue] = [r, g, b].map(value => {
    const share = value / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  }) as [number, number, number]
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** Whether white can be read on it better than black. */
export function isDark(color: string): boolean {
  const { r, g, b } = rgb(color)
  return 0.2126 * r + 0.7152 * g + 0.0722 * b < 128
}
