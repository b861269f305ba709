import { getMainAccount } from '#core/accounts/account-parts.ts'
import { textField } from '#core/bridge-builders/device-fields.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import { isFirstBond } from '../account.ts'
import type { PolkadotMode, PolkadotTransaction } from '../transaction.ts'

/** As the device app calls them. */
const stakingCalls: Record<Exclude<PolkadotMode, 'send' | 'bond'>, string> = {
  rebond: 'Rebond',
  unbond: 'Unbond',
  nominate: 'Nominate',
  chill: 'Chill',
  withdrawUnbonded: 'Withdraw Unbonded',
  setController: 'Set controller',
  claimReward: 'Payout Stakers',
}
const withAmount = new Set<PolkadotMode>(['bond', 'rebond', 'unbond'])

export const getPolkadotDeviceFields: DeviceReview = ({
  account,
  parentAccount,
  transaction,
  status,
}) => {
  const { mode = 'send', useAllAmount }: PolkadotTransaction = transaction
  const { rewardDestination, validators = [] }: PolkadotTransaction = transaction
  const fees = { type: 'fees', label: 'Fees' } as const
  if (mode === 'send') {
    const call = useAllAmount ? 'Transfer' : 'Transfer keep alive'
    return [textField('Balances', call), { type: 'amount', label: 'Amount' }, fees]
  }
  const sender = getMainAccount(account, parentAccount)
  const isFirst = mode === 'bond' && isFirstBond(sender)
  const call = mode === 'bond' ? (isFirst ? 'Bond' : 'Bond extra') : stakingCalls[mode]
  const amount = formatExactAmount(sender.currency.units[0], status.amount)
  return [
    textField('Staking', call),
    ...(withAmount.has(mode) ? [textField('Amount', amount)] : []),
    ...(isFirst ? [textField('Payee', rewardDestination ?? 'Stash')] : []),
    ...(mode === 'nominate'
      ? [{ type: 'polkadot.validators', label: 'Targets', validators } as const]
      : []),
    fees,
  ]
}
