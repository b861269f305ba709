import type { ComponentPropsWithRef, ReactNode } from 'react'
import { css } from 'styled-components'
import { uiElementFactory } from '../theme/element-factory.ts'
import type { ThemeColorKey } from '../theme/palettes.ts'
import { getThemeColor } from '../theme/style-properties.ts'
import { focusOutline } from './focus-outline.ts'
import type { UiGlyph } from './ui-icon.tsx'

export type UiButtonVariant = keyof typeof looks

export type UiButtonProps = Omit<ComponentPropsWithRef<typeof Root>, '$variant' | '$outline'> & {
  variant?: UiButtonVariant | undefined
  /** A border in place of the fill. */
  outline?: boolean | undefined
  Icon?: UiGlyph | undefined
  iconPosition?: 'left' | 'right' | undefined
  /** Only the icon: the button needs an `aria-label`. */
  iconButton?: boolean | undefined
  children?: ReactNode
}

export function UiButton(props: UiButtonProps) {
  const { variant = 'main', outline, iconButton, ...rest } = props
  const { Icon, iconPosition = 'right', children, ...button } = rest
  const icon = Icon && <Icon size={16} />
  return (
    <Root
      type="button"
      {...(iconButton && { width: 40, px: 0 })}
      {...button}
      $variant={variant}
      $outline={outline}
    >
      {iconPosition === 'left' && icon}
      {!iconButton && children}
      {iconPosition === 'right' && icon}
    </Root>
  )
}

type Look = { fill: ThemeColorKey; text: ThemeColorKey; outlined: ThemeColorKey }

const looks = {
  main: { fill: 'neutral.c100', text: 'neutral.c00', outlined: 'neutral.c100' },
  color: { fill: 'primary.c80', text: 'neutral.c00', outlined: 'primary.c80' },
  shade: { fill: 'neutral.c30', text: 'neutral.c100', outlined: 'neutral.c80' },
} satisfies Record<string, Look>

const filled = css<{ $variant: UiButtonVariant }>`
  background-color: ${({ theme, $variant }) => getThemeColor(theme, looks[$variant].fill)};
  color: ${({ theme, $variant }) => getThemeColor(theme, looks[$variant].text)};

  &:disabled {
    background-color: ${({ theme }) => theme.colors.neutral.c30};
  }
`

const outlined = css<{ $variant: UiButtonVariant }>`
  border: 1px solid currentColor;
  color: ${({ theme, $variant }) => getThemeColor(theme, looks[$variant].outlined)};
`

const Root = uiElementFactory.button<{
  $variant: UiButtonVariant
  $outline?: boolean | undefined
}>`
  display: inline-flex;
  flex-shrink: 0;
  align-items: center;
  justify-content: center;
  gap: 8px;
  height: 40px;
  padding: 0 24px;
  border-radius: 20px;
  font: 600 14px Inter, Arial;
  white-space: nowrap;
  cursor: pointer;
  ${({ $outline }) => ($outline ? outlined : filled)}

  /* A veil in the text's colour, over whatever background the caller gives. */
  &:hover {
    background-image: linear-gradient(color-mix(in srgb, currentColor 12%, transparent) 0 0);
  }

  &:active {
    background-image: linear-gradient(color-mix(in srgb, currentColor 20%, transparent) 0 0);
  }

  &:disabled {
    background-image: none;
    color: ${({ theme }) => theme.colors.neutral.c50};
    cursor: default;
  }

  ${focusOutline}
`
