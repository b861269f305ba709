import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { aleoModes } from '../modes.ts'
import type { AleoTransaction } from '../transaction.ts'

export const getAleoDeviceFields: DeviceReview = ({
  account,
  parentAccount,
  transaction,
  status,
}) => {
  const { mode = 'transfer_public' }: AleoTransaction = transaction
  const mainAccount = getMainAccount(account, parentAccount)
  return [
    { type: 'text', label: 'Method', value: aleoModes[mode]?.label ?? 'Unknown' },
    { type: 'address', label: 'From', address: mainAccount.freshAddress },
    ...describeOther(mainAccount, transaction),
    ...(mode === 'claim_unbond_public' ? [] : [{ type: 'amount', label: 'Amount' } as const]),
    status.estimatedFees.isZero()
      ? {
          type: 'text',
          label: 'Fees',
          value: 'Sponsored by Provable',
          valueI18nKey: 'aleo.shared.sponsoredByProvable',
        }
      : { type: 'fees', label: 'Fees' },
  ]
}

/** Who takes back a stake pays nobody. */
function describeOther(
  { stakingResources }: Account,
  { mode = 'transfer_public', recipient }: AleoTransaction,
): DeviceTransactionField[] {
  if (!mode.includes('bond')) return [{ type: 'address', label: 'To', address: recipient }]
  const [stake] = stakingResources?.delegations ?? []
  const address = recipient || stake?.validatorAddress
  return address ? [{ type: 'address', label: 'Validator', address }] : []
}
