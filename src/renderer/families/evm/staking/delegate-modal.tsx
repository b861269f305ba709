import type { EvmTransaction } from '#coins/evm/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { AMOUNT_FIELDS, aimAt, describeFlow, withoutEarlyErrors } from './stakes.ts'
import { useEvmValidators } from './use-evm-validators.ts'

export default function DelegateModal({ account, source }: { account: Account; source?: string }) {
  const { validators } = useEvmValidators(account.currency.id)
  return (
    <StakingDialog<EvmTransaction>
      name="MODAL_EVM_DELEGATE"
      account={account}
      source={source}
      analytics={{
        ...describeFlow(account, 'delegation', 'CloseModalDelegation'),
        isStake: true,
        start: 'Delegation Flow',
      }}
      texts="ethereum.evmStaking.delegation.flow"
      start={aimAt(account, 'delegate', {})}
      getValidatorName={({ valAddress }) =>
        validators.find(({ address }) => address === valAddress)?.name
      }
      steps={[
        { id: 'validator', component: DelegateStep, fields: [...AMOUNT_FIELDS, 'valAddress'] },
      ]}
    />
  )
}

function DelegateStep(props: StakingStepProps<EvmTransaction>) {
  const { account, transaction, status, patch } = props
  const { validators, findId, preferred, isLoading, error } = useEvmValidators(account.currency.id)
  const { valAddress } = transaction
  return (
    <Box gap={24}>
      <ValidatorField
        account={account}
        validators={validators}
        isLoading={isLoading}
        error={error ?? status.errors.valAddress}
        preferred={preferred}
        chosen={valAddress}
        onChoose={({ address }) =>
          patch(
            aimAt(account, 'delegate', { validatorAddress: address, validatorId: findId(address) }),
          )
        }
      />
      <StakeAmountField {...props} status={withoutEarlyErrors(status, !!valAddress)} />
    </Box>
  )
}
