import type { ComponentType, CSSProperties, ReactNode } from 'react'
import { styled } from 'styled-components'
import { openURL } from '../../host/host.ts'
import { DismissButton, useIsDismissed } from '../alerts/dismissal.tsx'
import { UiLink } from '../kit/elements/ui-link.tsx'
import type { UiTheme } from '../kit/theme/theme.ts'
import { Box, type BoxProps } from '../layout/box.tsx'

export type TopBannerContent = {
  Icon?: ComponentType<{ size?: number }> | undefined
  message: ReactNode
  right?: ReactNode
}

export type TopBannerProps = Omit<BoxProps, 'content' | 'children' | 'color'> & {
  /** Without it there is no banner. */
  content?: TopBannerContent | undefined
  /** The colour of the theme that fills the banner, such as "warning" or "orange". */
  status?: string | undefined
  dismissable?: boolean | undefined
  /** Once dismissed, all banners with this id are gone for good. */
  bannerId?: string | undefined
  link?: { href: string; text: string } | undefined
  containerStyle?: CSSProperties | undefined
}

/** A strip across the page that states a condition of the application or of a currency. */
export function TopBanner(props: TopBannerProps) {
  const { content, status = '', dismissable, bannerId, link, containerStyle, ...box } = props
  const isDismissed = useIsDismissed({ bannerId })
  if (!content || isDismissed) return null
  const { Icon, message, right } = content
  return (
    <Strip {...box} style={containerStyle} $status={status}>
      {Icon && (
        <Side>
          <Icon size={18} />
        </Side>
      )}
      <Message>{message}</Message>
      {right && <Side>{right}</Side>}
      {link && (
        <Side style={{ alignSelf: 'flex-end' }}>
          <UiLink
            alwaysUnderline
            color="inherit"
            textProps={{ lineHeight: 'inherit' }}
            onClick={() => openURL(link.href)}
          >
            {link.text}
          </UiLink>
        </Side>
      )}
      {dismissable && <DismissButton bannerId={bannerId} />}
    </Strip>
  )
}

const Strip = styled(Box)<{ $status: string }>`
  flex-direction: row;
  align-items: center;
  gap: 12px;
  margin-bottom: 20px;
  padding: 8px ${({ theme }) => theme.space[3]}px;
  border-radius: ${({ theme }) => theme.radii[1]}px;
  background: ${({ theme, $status }) => getFill(theme, $status)};
  color: ${({ theme }) => theme.colors.neutral.c00};
  font: 600 ${({ theme }) => theme.fontSizes[4]}px / 1.5 Inter, Arial;

  && :focus-visible {
    outline-color: ${({ theme }) => theme.colors.neutral.c00};
  }
`

/** The name may be that of a colour or of a group of steps. */
function getFill({ colors }: UiTheme, status: string): string {
  const color = (colors as Record<string, string | { c60?: string }>)[status]
  return (typeof color === 'string' ? color : color?.c60) ?? colors.primary.c80
}

const Message = styled.div`
  flex: 1;
  min-width: 0;
`

const Side = styled.div`
  display: flex;
  flex-shrink: 0;
  align-items: center;
`
