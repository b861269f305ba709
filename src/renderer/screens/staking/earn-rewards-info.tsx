import type { ReactNode } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { CheckmarkCircleFill, Coins } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { WarningBox } from '#design/wallet/staking/warning-box.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { BriefingDialog, type BriefingDialogProps } from './dialog/briefing-dialog.tsx'

export type EarnRewardsInfoProps = Omit<BriefingDialogProps, 'title' | 'children' | 'link'> & {
  /** As events name it. */
  currency: string
  description: ReactNode
  bullets: readonly ReactNode[]
  warnings?: readonly ReactNode[] | undefined
  /** Without an address there is no link. */
  link?: { url: string | undefined; label?: string | undefined } | undefined
}

/** Tells what staking means, before an account stakes for the first time. */
export function EarnRewardsInfo(props: EarnRewardsInfoProps) {
  const { currency, description, bullets, warnings = [], link, ...dialog } = props
  const { t } = useTranslation()
  const url = useLocalizedWebsiteUrl(link?.url)
  return (
    <BriefingDialog
      {...dialog}
      title={t('delegation.earnRewards')}
      link={
        url && (
          <LabelWithExternalIcon
            label={link?.label ?? t('delegation.howItWorks')}
            onClick={() => openURL(url)}
          />
        )
      }
    >
      <Box gap={24} alignItems="center">
        <TrackPage
          category="Delegation Flow"
          name="Step Starter"
          type="modal"
          flow="stake"
          action="delegation"
          page="Earn Rewards Info"
          currency={currency}
        />
        <Spot icon={Coins} size={72} appearance="success" />
        <p className="text-center body-2 text-balance text-base">{description}</p>
        <ul className="flex flex-col gap-12">
          {bullets.map((bullet, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: they never move
            <li key={index} className="flex gap-8 body-2-semi-bold text-base">
              <CheckmarkCircleFill size={20} className="shrink-0 text-success" />
              <span>{bullet}</span>
            </li>
          ))}
        </ul>
        {warnings.length > 0 && (
          <Box width="100%">
            {warnings.map((warning, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: they never move
              <WarningBox key={index}>{warning}</WarningBox>
            ))}
          </Box>
        )}
      </Box>
    </BriefingDialog>
  )
}
