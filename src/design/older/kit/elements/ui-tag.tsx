import type { ComponentPropsWithRef } from 'react'
import { uiElementFactory } from '../theme/element-factory.ts'
import type { ThemeColorKey } from '../theme/palettes.ts'
import { UiText, type UiTextProps } from './ui-text.ts'

export type UiTagType = 'plain' | 'opacity' | 'outlined' | 'outlinedOpacity'
export type UiTagSize = 'tiny' | 'small' | 'medium' | 'large'

export type UiTagProps = ComponentPropsWithRef<typeof Pill> & {
  type?: UiTagType | undefined
  active?: boolean | undefined
  disabled?: boolean | undefined
  size?: UiTagSize | undefined
  /** Any property of the label; they win. */
  textProps?: ComponentPropsWithRef<typeof UiText> | undefined
}

export function UiTag(props: UiTagProps) {
  const { type, active, disabled, size = 'large', textProps, children, ...pill } = props
  const { background, border, text } = getLook(props)
  const { padding, ...label } = sizes[size] ?? sizes.large
  return (
    <Pill
      borderRadius={1}
      padding={padding}
      borderColor={border ?? 'transparent'}
      {...pill}
      bg={pill.bg ?? pill.backgroundColor ?? background}
    >
      <UiText {...label} color={text} {...textProps}>
        {children}
      </UiText>
    </Pill>
  )
}

const Pill = uiElementFactory.div`
  display: inline-flex;
  align-items: center;
  justify-content: center;
  border: 1px solid;
`

type Look = { text: ThemeColorKey; background?: ThemeColorKey; border?: ThemeColorKey }

function getLook({ type, active, disabled }: UiTagProps): Look {
  const text = disabled ? 'neutral.c70' : 'primary.c90'
  const activeLook = active && type && activeLooks[type]?.[disabled ? 'disabled' : 'enabled']
  return { text, ...activeLook }
}

/** Inactive tags are nothing but their text. */
const activeLooks: Record<UiTagType, Record<'enabled' | 'disabled', Partial<Look>>> = {
  plain: {
    enabled: { background: 'primary.c90', text: 'neutral.c00' },
    disabled: { background: 'neutral.c70', text: 'neutral.c00' },
  },
  opacity: { enabled: { background: 'primary.c20' }, disabled: { background: 'neutral.c30' } },
  outlined: { enabled: { border: 'primary.c90' }, disabled: { border: 'neutral.c70' } },
  outlinedOpacity: { enabled: { border: 'primary.c40' }, disabled: { border: 'neutral.c40' } },
}

const smallText: UiTextProps = { variant: 'tiny', fontWeight: 'semiBold', lineHeight: 'normal' }

const sizes: Record<UiTagSize, UiTextProps & { padding: string }> = {
  tiny: { ...smallText, padding: '1px 3px' },
  small: { ...smallText, padding: '2px 4px' },
  medium: { ...smallText, padding: '5px 7px' },
  large: { variant: 'extraSmall', fontWeight: 'semiBold', padding: '8px 9px 9px' },
}
