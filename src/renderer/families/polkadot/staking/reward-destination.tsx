import { useTranslation } from '#core/display/use-translation.ts'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { Box } from '#design/older/layout/box.tsx'

type Props = { chosen: string; onChoose(destination: string): void }

const texts = 'polkadot.bond.rewardDestination'

/** The chain keeps what the first bond says. */
export function RewardDestination({ chosen, onChoose }: Props) {
  const { t } = useTranslation()
  const isStaked = chosen === 'Staked'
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
    </Box>
  )
}
