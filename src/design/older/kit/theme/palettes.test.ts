import Color from 'color'
import { expect, test } from 'vitest'
import type { Scheme } from '../../../palette.ts'
import { getThemeColor, type ThemeColor } from './style-properties.ts'
import { themes } from './theme.ts'

const surfaces: ThemeColor[] = ['background.default', 'background.card']

const textsByBackground: [background: ThemeColor, texts: ThemeColor[]][] = [
  ...surfaces.map((surface): [ThemeColor, ThemeColor[]] => [
    surface,
    [
      'neutral.c60',
      'neutral.c70',
      'neutral.c80',
      'neutral.c90',
      'neutral.c100',
      'primary.c80',
      'primary.c90',
      'success.c50',
      'warning.c70',
      'error.c50',
      'wallet',
      'alertRed',
      'positiveGreen',
      'orange',
      'pearl',
    ],
  ]),
  ['primary.c10', ['neutral.c100', 'primary.c80']],
  ['primary.c20', ['primary.c90']],
  ['primary.c80', ['neutral.c00']],
  ['primary.c90', ['neutral.c00']],
  ['neutral.c20', ['neutral.c80']],
  ['neutral.c30', ['neutral.c70', 'neutral.c80']],
  ['neutral.c70', ['neutral.c00']],
  ['neutral.c100', ['background.card']],
  ['error.c50', ['background.card']],
  ['pillActiveBackground', ['primary.c80']],
  ['lightGreen', ['positiveGreen']],
  ['lightWarning', ['orange']],
  ['lightRed', ['alertRed']],
]

test.each(['light', 'dark'] as Scheme[])('text can be read in the %s scheme', scheme => {
  const colorOf = (key: ThemeColor) => Color(getThemeColor(themes[scheme], key))
  const pale = textsByBackground.flatMap(([background, texts]) =>
    texts.flatMap(text => {
      const contrast = colorOf(text).contrast(
        solid(colorOf(background), colorOf('background.card')),
      )
      return contrast < 4.5 ? `${text} on ${background}: ${contrast.toFixed(2)}` : []
    }),
  )
  expect(pale).toEqual([])
})

/** The colour that a translucent one gives on what lies below. */
const solid = (color: ReturnType<typeof Color>, below: ReturnType<typeof Color>) =>
  below.mix(color.alpha(1), color.alpha())
