import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'
import type { Scheme } from '../../palette.ts'
import { createColorTable, decorativeHues } from './color-tokens.ts'
import { primitiveTable } from './primitive-tokens.ts'
import { extractTokens, type Variables } from './token-table.ts'

const colors = createColorTable('taliso-kova')
const variablesOf = (scheme: Scheme): Variables => ({
  ...(primitiveTable[':root'] as Variables),
  ...(colors[scheme === 'light' ? ':root' : '.dark'] as Variables),
})

test('names become keys without their prefix', () => {
  const table = {
    ':root': { '--border-width': '1px', '--border-Muted': 'a', '--text-base': 'b' },
    '.dark': { '--border-Muted': 'c' },
    '@media (min-width: 40rem)': { ':root': { '--border-wide': 'd' } },
  }
  expect(
    extractTokens(table, '--border-', { customPrefix: 'edge-', exclude: ['--border-width'] }),
  ).toEqual({ 'edge-muted': 'var(--border-Muted)' })
})

test.each(['light', 'dark'] as const)('every %s variable leads to a value', scheme => {
  const variables = variablesOf(scheme)
  const dangling = Object.entries(variables).filter(([, value]) => {
    const name = /^var\((.*)\)$/.exec(value)?.[1]
    return name && !(name in variables)
  })
  expect(dangling).toEqual([])
  expect(Object.keys(extractTokens(colors, '--background-'))).toHaveLength(84)
  expect(Object.keys(extractTokens(colors, '--text-'))).toHaveLength(48)
  expect(Object.keys(extractTokens(colors, '--border-'))).toHaveLength(31)
})

const readable: [texts: string[], backgrounds: string[]][] = [
  [
    ['base', 'muted', 'muted-subtle', 'active', 'interactive', 'error', 'warning', 'success'],
    ['canvas', 'canvas-muted', 'canvas-sheet', 'section', 'surface', 'muted'],
  ],
  [['on-accent'], ['accent', 'accent-hover']],
  [['active'], ['active-subtle']],
  [
    ['on-interactive', 'error-on-interactive', 'warning-on-interactive', 'success-on-interactive'],
    ['interactive'],
  ],
  ...['error', 'warning', 'success'].flatMap((role): [string[], string[]][] => [
    [[role], [`${role}-transparent`, role]],
    [[`on-${role}-strong`], [`${role}-strong`]],
  ]),
  ...decorativeHues.map((hue): [string[], string[]] => [
    [`decorative-${hue}`, `decorative-strong-${hue}`],
    [`decorative-${hue}`],
  ]),
]

test.each(['light', 'dark'] as const)('%s texts are readable where they stand', scheme => {
  const variables = variablesOf(scheme)
  const canvas = toRgb(resolve(variables, '--background-canvas'), [0, 0, 0])
  const pale = readable.flatMap(([texts, backgrounds]) =>
    texts.flatMap(text =>
      backgrounds.flatMap(background => {
        const behind = toRgb(resolve(variables, `--background-${background}`), canvas)
        const contrast = contrastOf(toRgb(resolve(variables, `--text-${text}`), behind), behind)
        return contrast < 4.5 ? [`${text} on ${background}: ${contrast.toFixed(2)}`] : []
      }),
    ),
  )
  expect(pale).toEqual([])
})

test('classes take their colours and lengths from the scheme in force', async () => {
  const styleOf = async (dark: boolean) => {
    const page = await openScene('norva/icons/icons', { part: 'Sizes', dark })
    return page.evaluate(() => {
      const icon = document.querySelector('.icon-w-32')
      const { backgroundColor, color, padding } = getComputedStyle(
        document.querySelector('main') as HTMLElement,
      )
      const { width, strokeWidth } = getComputedStyle(icon as Element)
      return { backgroundColor, color, padding, width, strokeWidth }
    })
  }
  const lengths = { padding: '24px', width: '32px', strokeWidth: '1px' }
  const [black, white] = ['rgb(0, 0, 0)', 'rgb(255, 255, 255)']
  expect(await styleOf(false)).toEqual({ backgroundColor: white, color: black, ...lengths })
  expect(await styleOf(true)).toEqual({ backgroundColor: black, color: white, ...lengths })
})

type Rgb = [red: number, green: number, blue: number]

function resolve(variables: Variables, name: string): string {
  const value = variables[name as keyof Variables] ?? ''
  const next = /^var\((.*)\)$/.exec(value)?.[1]
  return next ? resolve(variables, next) : value
}

function toRgb(color: string, behind: Rgb): Rgb {
  if (color.startsWith('#'))
    return [1, 3, 5].map(start => Number.parseInt(color.slice(start, start + 2), 16)) as Rgb
  const [red = 0, green = 0, blue = 0, opacity = 1] = color.match(/[\d.]+/g)?.map(Number) ?? []
  return [red, green, blue].map(
    (channel, index) => channel * opacity + (behind[index] ?? 0) * (1 - opacity),
  ) as Rgb
}

/** As the accessibility guidelines of the web define it. */
function contrastOf(one: Rgb, other: Rgb): number {
  const luminance = (color: Rgb) => {
    const [red = 0, green = 0, blue = 0] = color
      .map(channel => channel / 255)
      .map(part => (part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4))
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue
  }
  const [darker = 0, lighter = 0] = [luminance(one), luminance(other)].sort((a, b) => a - b)
  return (lighter + 0.05) / (darker + 0.05)
}
