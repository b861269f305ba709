import type { EvmTransaction } from '#coins/evm/transaction.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import type { Account } from '#core/model/account.ts'
import { Exchange } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'
import { Button } from '#design/older/buttons/button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakingFooter } from '#renderer/screens/staking/dialog/staking-footer.tsx'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import {
  AMOUNT_FIELDS,
  aimAt,
  describeFlow,
  findDelegation,
  getStakingChain,
  listRedelegatable,
  withoutEarlyErrors,
} from './stakes.ts'
import { useEvmValidators } from './use-evm-validators.ts'

type Props = { account: Account; validatorAddress?: string; source?: string }
type StepProps = StakingStepProps<EvmTransaction>

/** Moves a stake from one validator to another, without a pause in which it earns nothing. */
export default function RedelegateModal({ account, validatorAddress, source }: Props) {
  const delegation = findDelegation(account, validatorAddress)
  return (
    <StakingDialog<EvmTransaction>
      name="MODAL_EVM_REDELEGATE"
      account={account}
      source={source}
      analytics={{
        ...describeFlow(account, 'redelegation', 'CloseModalRedelegation'),
        isStake: true,
      }}
      texts="ethereum.evmStaking.redelegation.flow"
      start={{
        ...aimAt(account, 'redelegate', delegation ?? {}),
        ...(delegation && { amount: delegation.amount }),
      }}
      getValidatorName={({ dstValAddress }) => dstValAddress}
      retryAt="validators"
      steps={[
        {
          id: 'starter',
          component: StarterStep,
          footer: StarterFooter,
          excludeFromBreadcrumb: true,
        },
        {
          id: 'validators',
          component: ValidatorsStep,
          footer: ValidatorsFooter,
          fields: [...AMOUNT_FIELDS, 'redelegation', 'dstValAddress'],
        },
      ]}
    />
  )
}

function StarterStep({ account, text }: StepProps) {
  const { unbondingDays, maxRedelegations } = getStakingChain(account.currency) ?? {}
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
        {text('steps.starter.description', { numberOfDays: unbondingDays })}
      </p>
      {maxRedelegations !== undefined && (
        <Alert type="primary">{text('steps.starter.warning', { maxRedelegations })}</Alert>
      )}
    </Box>
  )
}

function StarterFooter({ t, text, nextStepId, transitionTo, closeModal }: StepProps) {
  const url = useLocalizedWebsiteUrl(getPageUrl('ethStaking'))
  return (
    <Box horizontal grow alignItems="center" gap={8}>
      {url && (
        <LabelWithExternalIcon
          label={text('steps.starter.howDelegationWorks')}
          onClick={() => openURL(url)}
        />
      )}
      <Box horizontal gap={8} ml="auto">
        <Button outlineGrey onClick={closeModal}>
          {t('common.cancel')}
        </Button>
        <Button primary onClick={() => transitionTo(nextStepId)}>
          {t('common.continue')}
        </Button>
      </Box>
    </Box>
  )
}

function ValidatorsStep(props: StepProps) {
  const { account, transaction, status, text, patch } = props
  const { valAddress, dstValAddress } = transaction
  const { validators, isLoading, error } = useEvmValidators(account.currency.id)
  return (
    <Box gap={24}>
      <PositionAmountFields
        {...props}
        status={withoutEarlyErrors(status, !!dstValAddress)}
        label={text('steps.validators.currentDelegation')}
        positions={listRedelegatable(account)}
        chosen={valAddress}
        toFields={({ id }, amount) => ({
          ...aimAt(account, 'redelegate', findDelegation(account, id) ?? {}),
          ...(id === dstValAddress && { dstValAddress: undefined }),
          amount,
        })}
      />
      <ValidatorField
        account={account}
        validators={validators.filter(({ address }) => address !== valAddress)}
        isLoading={isLoading}
        error={error ?? status.errors.dstValAddress}
        chosen={dstValAddress}
        onChoose={({ address }) => patch({ dstValAddress: address })}
      />
    </Box>
  )
}

/** Fees may still be those of another choice, and say nothing about this one. */
const ValidatorsFooter = (props: StepProps) => (
  <StakingFooter {...props} isReady={props.isReady && !!props.transaction.dstValAddress} />
)
