import type { ComponentType } from 'react'
import { uiIcons } from '../icons/ui-icons.ts'
import { getThemeColor, type ThemeColor } from '../theme/style-properties.ts'
import { useTheme } from '../theme/theme-providers.tsx'

/** An icon of any set that takes its size in pixels. */
export type UiGlyph = ComponentType<{ size?: number | undefined; color?: string | undefined }>

export type UiIconProps = {
  name: string
  weight?: string | undefined
  size?: number | undefined
  color?: ThemeColor | undefined
}

/** An icon of the kit by name; nothing for a name that it lacks. */
export function UiIcon({
  name,
  weight = 'Medium',
  size = 16,
  color = 'currentColor',
}: UiIconProps) {
  const Icon = uiIcons[name + weight]
  return Icon && <ColoredGlyph Icon={Icon} size={size} color={color} />
}

type ColoredGlyphProps = { Icon: UiGlyph; size: number; color?: ThemeColor | undefined }

/** Icons know colours, not the keys of the palette. */
export function ColoredGlyph({ Icon, size, color = 'currentColor' }: ColoredGlyphProps) {
  return <Icon size={size} color={getThemeColor(useTheme(), color)} />
}
