import { primitiveColors } from './primitive-colors.ts'

type Layer = [x: number, y: number, blur: number, spread: number]

export const shadowLayers: Record<string, Layer[]> = {
  sm: [
    [0, 1, 2, -1],
    [0, 1, 3, 0],
  ],
  md: [
    [0, 2, 4, -2],
    [0, 4, 6, -1],
  ],
  lg: [
    [0, 4, 6, -4],
    [0, 10, 15, -3],
  ],
  xl: [
    [0, 8, 10, -6],
    [0, 20, 25, -5],
  ],
  '2xl': [[0, 25, 50, -12]],
}

/** Per cent of black. */
export const shadowStrength = (name: string) => (name === '2xl' ? 25 : 10)

const black = primitiveColors('dark').grey

/** The same shadows for scripts. */
export const shadows = Object.fromEntries(
  Object.entries(shadowLayers).map(([name, layers]) => [
    name,
    layers.map(([offsetX, offsetY, blurRadius, spreadDistance]) => ({
      offsetX,
      offsetY,
      blurRadius,
      spreadDistance,
      color: black?.[name === '2xl' ? '050-20' : '050-10'],
    })),
  ]),
)
