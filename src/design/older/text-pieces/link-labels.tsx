import type { CSSProperties, ReactNode } from 'react'
import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import { focusOutline } from '../kit/elements/focus-outline.ts'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { rgba } from '../kit/theme/color-functions.ts'
import type { UiTheme } from '../kit/theme/theme.ts'
import { useTheme } from '../kit/theme/theme-providers.tsx'
import { Label, type LabelProps } from './label.tsx'

/** A label that acts as a link; drawn as a span, for it names no field. */
const LinkLabel = styled(Label).attrs({ as: 'span' })`
  cursor: pointer;

  ${focusOutline}
`

export type ShowQRCodeLinkProps = { onClick?: (() => void) | undefined }

export function ShowQRCodeLink({ onClick, ...label }: ShowQRCodeLinkProps) {
  const { t } = useTranslation()
  return (
    <QRCodeLabel ff="Inter|SemiBold" color="wallet" {...label} {...getLinkProps(onClick)}>
      <StrokeIcons.QrCodeScanner size="XS" />
      <u style={{ paddingLeft: 5 }}>{t('currentAddress.showQrCode')}</u>
    </QRCodeLabel>
  )
}

const QRCodeLabel = styled(LinkLabel)`
  &:hover {
    color: ${({ theme }) => rgba(theme.colors.wallet, 0.9)};
  }
`

export type LabelWithExternalIconProps = Pick<LabelProps, 'fontSize' | 'color'> & {
  onClick?: (() => void) | undefined
  label?: ReactNode
  children?: ReactNode
  style?: CSSProperties | undefined
}

export function LabelWithExternalIcon(props: LabelWithExternalIconProps) {
  const { onClick, label, children, color = 'wallet', ...rest } = props
  return (
    <ExternalLabel ff="Inter|SemiBold" color={color} {...rest} {...getLinkProps(onClick)}>
      {label ?? children}
      <StrokeIcons.ExternalLink size="XS" style={{ flexShrink: 0, marginLeft: 6 }} />
    </ExternalLabel>
  )
}

const ExternalLabel = styled(LinkLabel)`
  display: inline-flex;

  &:hover {
    opacity: 0.8;
  }

  &:active {
    opacity: 0.6;
  }
`

const getLinkProps = (onClick: (() => void) | undefined) =>
  onClick
    ? { ...getClickableProps<HTMLLabelElement>({ onClick: () => onClick() }), role: 'link' }
    : {}

export type LinkWithExternalIconProps = {
  onClick?: (() => void) | undefined
  label?: ReactNode
  /** A colour with a name of its own, such as "wallet"; any other gives grey. */
  color?: string | undefined
  hoverColor?: string | undefined
  ff?: string | undefined
  iconFirst?: boolean | undefined
}

export function LinkWithExternalIcon(props: LinkWithExternalIconProps) {
  const { onClick, label, color, hoverColor = 'wallet', iconFirst, ...rest } = props
  const { colors } = useTheme()
  return (
    <PlainLinkLabel
      {...rest}
      color={getNamedColor(colors, color) ?? 'neutral.c70'}
      $hoverColor={getNamedColor(colors, hoverColor)}
      $iconFirst={iconFirst}
      {...getLinkProps(onClick)}
    >
      <span>{label}</span>
      <StrokeIcons.ExternalLink size="XS" style={{ flexShrink: 0 }} />
    </PlainLinkLabel>
  )
}

function getNamedColor(colors: UiTheme['colors'], name = ''): string | undefined {
  const color = (colors as Record<string, unknown>)[name]
  return typeof color === 'string' ? color : undefined
}

const PlainLinkLabel = styled(LinkLabel)<{ $hoverColor?: string; $iconFirst?: boolean }>`
  display: inline-flex;
  flex-direction: ${({ $iconFirst }) => ($iconFirst ? 'row-reverse' : 'row')};
  gap: ${({ theme }) => theme.space[1]}px;

  &:hover {
    color: ${({ $hoverColor }) => $hoverColor};
  }
`
