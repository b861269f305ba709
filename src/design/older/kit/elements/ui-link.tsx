import type { ComponentPropsWithRef, KeyboardEvent } from 'react'
import { uiElementFactory } from '../theme/element-factory.ts'
import type { ThemeColorKey } from '../theme/palettes.ts'
import { getThemeColor, type ThemeColor } from '../theme/style-properties.ts'
import type { UiTextVariant } from '../theme/theme.ts'
import { focusOutline } from './focus-outline.ts'
import { UiBox } from './ui-box.ts'
import { ColoredGlyph, type UiGlyph } from './ui-icon.tsx'
import { UiText } from './ui-text.ts'

export type UiLinkProps = Omit<ComponentPropsWithRef<typeof Anchor>, '$pressedColor'> & {
  type?: keyof typeof colors | undefined
  size?: keyof typeof sizes | undefined
  /** Looks and acts as no link. */
  disabled?: boolean | undefined
  Icon?: UiGlyph | undefined
  iconPosition?: 'left' | 'right' | undefined
  alwaysUnderline?: boolean | undefined
  textProps?: ComponentPropsWithRef<typeof UiText> | undefined
}

export function UiLink(props: UiLinkProps) {
  const { type = 'main', size = 'medium', color, disabled, alwaysUnderline, ...rest } = props
  const { Icon, iconPosition = 'right', textProps, children, href, onClick, ...anchor } = rest
  const { variant, iconSize } = sizes[size]
  const isLeft = iconPosition === 'left'
  const icon = Icon && (
    <UiBox display="flex" ml={children && !isLeft ? '6px' : 0} mr={children && isLeft ? '6px' : 0}>
      <ColoredGlyph Icon={Icon} size={iconSize} color={color} />
    </UiBox>
  )
  return (
    <Anchor
      {...(disabled ? { 'aria-disabled': true } : { href, onClick })}
      {...(!disabled && !href && onClick && { role: 'link', tabIndex: 0, onKeyDown: clickByEnter })}
      {...anchor}
      color={color ?? (disabled ? 'neutral.c50' : colors[type].normal)}
      $pressedColor={color ?? colors[type].pressed}
      $underlined={alwaysUnderline}
    >
      {isLeft && icon}
      {children && (
        <UiText variant={variant} fontWeight="semiBold" color={color ?? 'inherit'} {...textProps}>
          {children}
        </UiText>
      )}
      {!isLeft && icon}
    </Anchor>
  )
}

function clickByEnter({ key, currentTarget }: KeyboardEvent<HTMLElement>) {
  if (key === 'Enter') currentTarget.click()
}

const Anchor = uiElementFactory.a<{ $pressedColor: ThemeColor; $underlined?: boolean | undefined }>`
  display: inline-flex;
  align-items: center;
  justify-content: center;
  cursor: pointer;
  text-decoration: ${({ $underlined }) => ($underlined ? 'underline' : 'none')};

  &:hover {
    text-decoration: underline;
  }

  &&:active {
    color: ${({ theme, $pressedColor }) => getThemeColor(theme, $pressedColor)};
    text-decoration: underline;
  }

  ${focusOutline}
`

const colors = {
  main: { normal: 'neutral.c100', pressed: 'neutral.c80' },
  color: { normal: 'primary.c80', pressed: 'primary.c70' },
  shade: { normal: 'neutral.c70', pressed: 'neutral.c80' },
} satisfies Record<string, { normal: ThemeColorKey; pressed: ThemeColorKey }>

const sizes = {
  small: { variant: 'small', iconSize: 16 },
  medium: { variant: 'paragraph', iconSize: 18 },
  large: { variant: 'body', iconSize: 20 },
} satisfies Record<string, { variant: UiTextVariant; iconSize: number }>
