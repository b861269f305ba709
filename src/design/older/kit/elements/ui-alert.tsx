import type { ComponentPropsWithRef, ReactNode } from 'react'
import { styled } from 'styled-components'
import type { StrokeIcon } from '../icons/stroke-icon.tsx'
import { StrokeIcons } from '../icons/stroke-icons.ts'
import type { ThemeColorKey } from '../theme/palettes.ts'
import { UiBox, UiStack } from './ui-box.ts'
import { UiText, type UiTextProps } from './ui-text.ts'

export type UiAlertType = 'info' | 'secondary' | 'success' | 'warning' | 'error'

type RenderPart = (o: { textProps: UiTextProps }) => ReactNode

export type UiAlertProps = {
  type?: UiAlertType | undefined
  title?: string | undefined
  showIcon?: boolean | undefined
  renderContent?: RenderPart | undefined
  renderRight?: RenderPart | undefined
  containerProps?: ComponentPropsWithRef<typeof UiStack> | undefined
}

const textProps: UiTextProps = { variant: 'bodyLineHeight', fontWeight: 'semiBold' }

export function UiAlert(props: UiAlertProps) {
  const { type = 'info', title, showIcon = true, renderContent, renderRight } = props
  const { background, iconColor, Icon } = looks[type] ?? { ...looks.info, Icon: undefined }
  return (
    <UiStack
      alignItems="flex-start"
      borderRadius={2}
      color="neutral.c100"
      bg={background}
      padding={6}
      {...props.containerProps}
    >
      {showIcon && Icon && (
        <UiBox color={iconColor} mr="8px" alignSelf="center" flexShrink={0}>
          <Icon size="M" />
        </UiBox>
      )}
      <UiStack flexDirection="column" flexGrow={1} alignItems="flex-start" rowGap="6px">
        {title && (
          <UiText {...textProps} color="neutral.c100">
            {title}
          </UiText>
        )}
        {renderContent?.({ textProps })}
      </UiStack>
      {renderRight && <UiBox alignSelf="center">{renderRight({ textProps })}</UiBox>}
    </UiStack>
  )
}

const BodyText = styled(UiText).attrs({ ...textProps, flexShrink: 1 })``

UiAlert.BodyText = BodyText

UiAlert.UnderlinedText = styled(BodyText)`
  text-decoration: underline;
`

type Look = { background: ThemeColorKey; iconColor: ThemeColorKey; Icon: StrokeIcon }

const looks: Record<UiAlertType, Look> = {
  info: {
    background: 'primary.c10',
    iconColor: 'primary.c80',
    Icon: StrokeIcons.InformationFill,
  },
  secondary: {
    background: 'opacityDefault.c05',
    iconColor: 'neutral.c80',
    Icon: StrokeIcons.InformationFill,
  },
  success: {
    background: 'success.c10',
    iconColor: 'success.c50',
    Icon: StrokeIcons.CheckmarkCircleFill,
  },
  warning: {
    background: 'warning.c10',
    iconColor: 'warning.c70',
    Icon: StrokeIcons.WarningFill,
  },
  error: {
    background: 'error.c10',
    iconColor: 'error.c50',
    Icon: StrokeIcons.DeleteCircleFill,
  },
}
