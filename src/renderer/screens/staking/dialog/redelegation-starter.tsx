import { TrackPage } from '#core/analytics/track-components.tsx'
import { Exchange } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import type { StakingStepProps } from './staking-flow.ts'

type StarterProps = StakingStepProps & {
  /** So long what has moved has to stay. */
  numberOfDays: number | undefined
  /** So many moves may be under way. */
  maxRedelegations?: number | undefined
}

/** Says what it means to move a stake to another validator. */
export function RedelegationStarter(props: StarterProps) {
  const { account, text, numberOfDays, maxRedelegations } = props
  return (
    <Box gap={24} alignItems="center">
      <TrackPage
        category="Redelegation Flow"
        name="Step Starter"
        flow="stake"
        action="redelegation"
        currency={account.currency.id}
      />
      <Spot icon={Exchange} size={72} appearance="base" />
      <p className="body-2 text-center text-base">
        {text('steps.starter.description', { numberOfDays: numberOfDays ?? '…' })}
      </p>
      {maxRedelegations !== undefined && (
        <Alert type="primary">{text('steps.starter.warning', { maxRedelegations })}</Alert>
      )}
    </Box>
  )
}

/** `url`: a page that explains it. */
export function StarterFooter(props: StakingStepProps & { url: string | undefined }) {
  const { t, text, nextStepId, transitionTo, closeModal } = props
  const url = useLocalizedWebsiteUrl(props.url)
  return (
    <>
      {url && (
        <LabelWithExternalIcon
          label={text('steps.starter.howDelegationWorks')}
          onClick={() => openURL(url)}
        />
      )}
      <StepButton isSecondary onClick={closeModal}>
        {t('common.cancel')}
      </StepButton>
      <StepContinueButton id="modal-continue-button" onClick={() => transitionTo(nextStepId)} />
    </>
  )
}
