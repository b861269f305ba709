import type { ComponentPropsWithRef } from 'react'
import type { ThemeColor } from '../theme/style-properties.ts'
import { UiBox, UiStack } from './ui-box.ts'
import { ColoredGlyph, type UiGlyph } from './ui-icon.tsx'

export type UiIconBoxProps = ComponentPropsWithRef<typeof UiStack> & {
  Icon?: UiGlyph | undefined
  iconSize?: number | undefined
  iconColor?: ThemeColor | undefined
  size?: number | undefined
  /** Sits on the top right corner, in a notch of the border. */
  Badge?: UiGlyph | undefined
  badgeColor?: ThemeColor | undefined
  badgeSize?: number | undefined
}

export function UiIconBox(props: UiIconBoxProps) {
  const { Icon, iconSize, iconColor, size = 40, borderColor = 'neutral.c40', ...rest } = props
  const { Badge, badgeColor, badgeSize = 20, children, ...box } = rest
  const badgeOffset = -(badgeSize / 2 - 2)
  return (
    <UiStack
      position="relative"
      alignItems="center"
      justifyContent="center"
      flexShrink={0}
      {...box}
      width={size}
      height={size}
    >
      <UiBox
        position="absolute"
        width={size}
        height={size}
        border="1px solid"
        borderColor={borderColor}
        borderRadius={2}
        style={{ clipPath: Badge && cutCorner(size, 0.75 * badgeSize) }}
      />
      {Icon && <ColoredGlyph Icon={Icon} size={iconSize || 16} color={iconColor} />}
      {Badge && (
        <UiStack position="absolute" top={badgeOffset} right={badgeOffset}>
          <ColoredGlyph Icon={Badge} size={badgeSize} color={badgeColor} />
        </UiStack>
      )}
      {children}
    </UiStack>
  )
}

function cutCorner(size: number, notch: number): string {
  const edge = `${size - notch}px`
  return `polygon(0 0, ${edge} 0, ${edge} ${notch}px, 100% ${notch}px, 100% 100%, 0 100%)`
}
