import type { ReactNode } from 'react'
import { styled } from 'styled-components'
import { UiStack } from '../kit/elements/ui-box.ts'
import type { UiGlyph } from '../kit/elements/ui-icon.tsx'
import { UiIconBox } from '../kit/elements/ui-icon-box.tsx'
import { UiText } from '../kit/elements/ui-text.ts'
import type { ThemeColor } from '../kit/theme/style-properties.ts'

export type ErrorBodyProps = {
  /** Takes the place of the icon. */
  top?: ReactNode
  Icon?: UiGlyph | undefined
  iconColor?: ThemeColor | undefined
  title?: ReactNode
  description?: ReactNode
  list?: ReactNode
  buttons?: ReactNode
}

/** What an error that takes a whole screen or drawer looks like. */
export function ErrorBody(props: ErrorBodyProps) {
  const { top, Icon, iconColor = 'neutral.c100', title, description, list, buttons } = props
  const picture =
    top ?? (Icon && <UiIconBox Icon={Icon} size={64} iconSize={24} iconColor={iconColor} />)
  return (
    <UiStack flexDirection="column" alignItems="center">
      {picture && <UiStack justifyContent="center">{picture}</UiStack>}
      <CentredText variant="h5Inter" fontWeight="semiBold" mt={picture ? 10 : 0}>
        {title}
      </CentredText>
      {description && (
        <Description variant="body" fontWeight="medium" color="neutral.c80" mt={6}>
          {description}
        </Description>
      )}
      {list && <Description color="neutral.c80">{list}</Description>}
      {buttons && (
        <UiStack justifyContent="center" mt={10} columnGap={6}>
          {buttons}
        </UiStack>
      )}
    </UiStack>
  )
}

const CentredText = styled(UiText).attrs({ as: 'div' })`
  max-width: 400px;
  text-align: center;
  overflow-wrap: break-word;
  user-select: text;
`

const Description = styled(CentredText)`
  white-space: pre-wrap;
`
