/** Hue in degrees, saturation and lightness in per cent. */
export type Hsl = { hue: number; saturation: number; lightness: number }

export function hexToHsl(color: string): Hsl {
  const channels = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(color)?.slice(1)
  if (!channels) throw new Error('could not parse hex color')

  const [red = 0, green = 0, blue = 0] = channels.map(channel => Number.parseInt(channel, 16) / 255)
  const max = Math.max(red, green, blue)
  const min = Math.min(red, green, blue)
  const spread = max - min
  const lightness = (max + min) / 2
  if (spread === 0) return { hue: 0, saturation: 0, lightness: Math.round(100 * lightness) }

  const saturation = spread / (lightness > 0.5 ? 2 - max - min : max + min)
  const sixths =
    max === red
      ? (green - blue) / spread + (green < blue ? 6 : 0)
      : max === green
        ? (blue - red) / spread + 2
        : (red - green) / spread + 4
  return {
    hue: Math.round(60 * sixths),
    saturation: Math.round(100 * saturation),
    lightness: Math.round(100 * lightness),
  }
}
