import { getResources, hasPendingOfType } from '#coins/polkadot/account.ts'
import type { PolkadotTransaction } from '#coins/polkadot/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ValidatorsField } from '#renderer/screens/staking/fields/validators-field.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import type { PolkadotParams } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'
import { usePolkadotValidators } from './use-polkadot-validators.ts'

const MOST_NOMINATIONS = 16

export default function PolkadotNominateModal({ account, source }: PolkadotParams) {
  const { nominations = [] } = getResources(account) ?? {}
  return (
    <StakingDialog<PolkadotTransaction>
      name="MODAL_POLKADOT_NOMINATE"
      account={account}
      source={source}
      analytics={describeFlow('Nomination', true)}
      texts="polkadot.nominate"
      start={{
        mode: 'nominate',
        // The chain takes no new choice with somebody who is no validator any more.
        validators: nominations.filter(({ status }) => status).map(({ address }) => address),
      }}
      steps={[{ id: 'castNominations', component: ChoiceStep, fields: ['validators'] }]}
      opensAccount
      width={720}
    />
  )
}

function ChoiceStep(props: StakingStepProps<PolkadotTransaction>) {
  const { account, transaction, status, patch, closeModal } = props
  const { t } = useTranslation()
  const open = useOpen()
  const { validators, isLoading, error, preferred } = usePolkadotValidators(account)
  const stop = open('MODAL_POLKADOT_SIMPLE_OPERATION', { account, mode: 'chill' })
  const chosen = transaction.validators ?? []
  return (
    <ValidatorsField
      account={account}
      validators={validators}
      isLoading={isLoading}
      // Nobody is told off before the first choice.
      error={error ?? (chosen.length > 0 ? status.errors.validators : undefined)}
      preferred={preferred}
      chosen={chosen}
      onChange={validators => patch({ validators })}
      most={MOST_NOMINATIONS}
    >
      {!!getResources(account)?.nominations?.length && !hasPendingOfType(account, 'CHILL') && (
        <BaseButton
          size="xs"
          appearance="no-background"
          onClick={() => {
            closeModal()
            stop()
          }}
        >
          {t('polkadot.nominate.steps.castNominations.stop')}
        </BaseButton>
      )}
    </ValidatorsField>
  )
}
