import type { ReactNode } from 'react'
import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import { openURL } from '../../host/host.ts'
import { ColoredGlyph } from '../kit/elements/ui-icon.tsx'
import { getThemeColor } from '../kit/theme/style-properties.ts'
import { Box, type BoxProps } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { UnderlinedLink } from '../text-pieces/links.tsx'
import { type AlertLook, type AlertType, alertLooks } from './alert-looks.ts'
import { DismissButton, useIsDismissed } from './dismissal.tsx'

export type AlertProps = Omit<BoxProps, 'title' | 'color'> & {
  type?: AlertType | undefined
  title?: ReactNode
  small?: boolean | undefined
  noIcon?: boolean | undefined
  /** Takes the place of the glyph. */
  leftContent?: ReactNode
  /** Takes the place of a link on the right. */
  rightContent?: ReactNode
  /** Takes the place of opening `learnMoreUrl`. */
  onLearnMore?: (() => void) | undefined
  learnMoreUrl?: string | undefined
  learnMoreLabel?: ReactNode
  /** Leads to no other site. */
  learnMoreIsInternal?: boolean | undefined
  learnMoreOnRight?: boolean | undefined
  /** Lets the user dismiss the banner for good. */
  bannerId?: string | undefined
}

/** A banner in the flow of the page. */
export function Alert(props: AlertProps) {
  const { type = 'primary', title, small, noIcon, leftContent, rightContent, ...rest } = props
  const { onLearnMore, learnMoreUrl, learnMoreLabel, learnMoreIsInternal, ...others } = rest
  const { learnMoreOnRight, bannerId, children, ...box } = others
  if (useIsDismissed({ bannerId })) return null

  const look: AlertLook = alertLooks[type]
  const learnMore = (onLearnMore || learnMoreUrl) && (
    <LearnMore
      label={learnMoreLabel}
      isInternal={learnMoreIsInternal}
      onClick={onLearnMore ?? (() => learnMoreUrl && openURL(learnMoreUrl))}
    />
  )
  const left = leftContent ?? (!noIcon && look.glyph && <ColoredGlyph {...look.glyph} />)
  const right = rightContent ?? (learnMoreOnRight && learnMore)
  return (
    <Banner {...box} $look={look} $small={small}>
      {left && <Side>{left}</Side>}
      <Content>
        {title && <Title>{title}</Title>}
        <div>
          {children}
          {learnMore && !learnMoreOnRight && <> {learnMore}</>}
        </div>
      </Content>
      {bannerId && <DismissButton bannerId={bannerId} />}
      {right && <Side>{right}</Side>}
    </Banner>
  )
}

type LearnMoreProps = { label: ReactNode; isInternal: boolean | undefined; onClick(): void }

function LearnMore({ label, isInternal, onClick }: LearnMoreProps) {
  const { t } = useTranslation()
  return (
    <Text ff="Inter|SemiBold">
      <UnderlinedLink
        label={label ?? t('common.learnMore')}
        isInternal={isInternal}
        onClick={onClick}
      />
    </Text>
  )
}

const Banner = styled(Box)<{ $look: AlertLook; $small: boolean | undefined }>`
  flex-direction: row;
  align-items: center;
  gap: ${({ $look }) => $look.padding}px;
  padding: ${({ $look }) => $look.padding}px;
  border: ${({ theme, $look }) => ($look.isFramed ? `1px dashed ${theme.colors.neutral.c40}` : 0)};
  border-radius: ${({ theme }) => theme.radii[1]}px;
  background: ${({ theme, $look }) => getThemeColor(theme, $look.background)};
  color: ${({ theme, $look }) => getThemeColor(theme, $look.color)};
  font: 500 ${({ $small }) => ($small ? 12 : 13)}px / 1.5 Inter, Arial;
`

const Content = styled.div`
  flex: 1;
  min-width: 0;
  overflow-wrap: break-word;
`

const Title = styled.div`
  font-weight: 600;
`

const Side = styled.div`
  display: flex;
  flex-shrink: 0;
`
