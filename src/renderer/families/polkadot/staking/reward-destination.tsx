import { useTranslation } from '#core/display/use-translation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

type Props = { chosen: string; onChoose(destination: string): void }

const texts = 'polkadot.bond.rewardDestination'

/** The chain keeps what the first bond says. */
export function RewardDestination({ chosen, onChoose }: Props) {
  const { t } = useTranslation()
  const isStaked = chosen === 'Staked'
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('stakingPolkadot'))
  return (
    <Box gap={8}>
      <span className="body-2 text-muted">{t(`${texts}.label`)}</span>
      <SegmentedControl
        aria-label={t(`${texts}.label`)}
        selectedValue={isStaked ? 'Staked' : 'Stash'}
        onSelectedChange={onChoose}
      >
        <SegmentedControlButton value="Stash">{t(`${texts}.stash`)}</SegmentedControlButton>
        <SegmentedControlButton value="Staked">{t(`${texts}.staked`)}</SegmentedControlButton>
      </SegmentedControl>
      <span className="body-3 text-muted">
        {t(`${texts}.${isStaked ? 'staked' : 'stash'}Description`)}{' '}
        {t(`${texts}.optionDescription`)}
      </span>
      {helpUrl && (
        <Link appearance="accent" size="sm" isExternal onClick={() => openURL(helpUrl)}>
          {t('common.learnMore')}
        </Link>
      )}
    </Box>
  )
}
