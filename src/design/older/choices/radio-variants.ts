import type { ThemeColorKey } from '../kit/theme/palettes.ts'

export type RadioVariant = 'default' | 'main' | 'success' | 'error'

type Look = {
  mark: Partial<Record<'hover' | 'pressed', ThemeColorKey>> &
    Record<'checked' | 'halo', ThemeColorKey>
  /** The border of an outlined option. */
  card: Partial<Record<'hover' | 'focused' | 'checked' | 'pressed', ThemeColorKey>>
  /** The label of the chosen option. */
  text?: ThemeColorKey
}

const inOneColor = (color: ThemeColorKey): Look => ({
  mark: { hover: color, checked: color, halo: color },
  card: { hover: color, checked: color },
  text: color,
})

export const radioVariants: Record<RadioVariant, Look> = {
  default: {
    mark: {
      hover: 'primary.c90',
      pressed: 'primary.c100',
      checked: 'primary.c80',
      halo: 'primary.c60',
    },
    card: { hover: 'primary.c90', focused: 'primary.c80', pressed: 'primary.c100' },
  },
  main: {
    mark: {
      hover: 'neutral.c90',
      pressed: 'neutral.c100',
      checked: 'neutral.c100',
      halo: 'neutral.c60',
    },
    card: {
      hover: 'neutral.c90',
      focused: 'neutral.c100',
      checked: 'neutral.c100',
      pressed: 'neutral.c100',
    },
  },
  success: inOneColor('success.c50'),
  error: inOneColor('error.c50'),
}
