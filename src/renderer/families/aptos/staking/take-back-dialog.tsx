import { getStakingPositions } from '#coins/aptos/account.ts'
import { getStakedAmountForMode, type TakingMode } from '#coins/aptos/staking/positions.ts'
import type { AptosTransaction } from '#coins/aptos/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type {
  StakingAnalytics,
  StakingStepProps,
} from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import type { PositionChoice } from '#renderer/screens/staking/fields/position-select.tsx'
import type { ModalName } from '#renderer/shell/store/modals.slice.ts'
import type { TakeBackParams } from '../modals.ts'
import { useAptosValidators } from './use-aptos-validators.tsx'
import { ValidatorIdenticon } from './validator-identicon.tsx'

type Props = TakeBackParams & {
  name: ModalName
  mode: TakingMode
  analytics: Omit<StakingAnalytics, 'currency'>
}

/** For one of the three things that can be done with what is staked. It begins with all of it. */
export function TakeBackDialog({ name, mode, account, validatorAddress, analytics }: Props) {
  const position = listPositions(account, mode).find(({ id }) => id === validatorAddress)
  return (
    <StakingDialog<AptosTransaction>
      name={name}
      account={account}
      analytics={{ ...analytics, currency: 'aptos' }}
      texts={`aptos.${mode}.flow`}
      start={{
        mode,
        recipient: validatorAddress,
        ...(position && { amount: position.amount, useAllAmount: true }),
      }}
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
    />
  )
}

function AmountStep(props: StakingStepProps<AptosTransaction>) {
  const { account, transaction, text } = props
  const { recipient } = transaction
  const mode = transaction.mode as TakingMode
  const { nameOf, getTimeToUnlock } = useAptosValidators(account)
  const timeToUnlock = getTimeToUnlock(recipient)
  return (
    <Box gap={24}>
      {mode !== 'withdraw' && (
        <p className="text-center body-2 text-muted">
          {timeToUnlock
            ? text('steps.amount.subtitle', { timeToUnlock })
            : text('steps.amount.subtitle2')}
        </p>
      )}
      <PositionAmountFields
        {...props}
        positions={listPositions(account, mode).map(one => ({ ...one, name: nameOf(one.id) }))}
        chosen={recipient}
        toFields={({ id, amount: all }, amount) => ({
          recipient: id,
          amount,
          useAllAmount: amount.eq(all),
        })}
      />
    </Box>
  )
}

const listPositions = (account: Account, mode: TakingMode): PositionChoice[] =>
  getStakingPositions(account)
    .map(position => ({
      id: position.validatorId,
      name: position.validatorId,
      icon: <ValidatorIdenticon validatorAddress={position.validatorId} />,
      amount: getStakedAmountForMode(position, mode),
    }))
    .filter(({ amount }) => amount.gt(0))
