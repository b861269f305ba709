import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { toEvmAddress } from '../address.ts'
import { stakingMemos } from '../config.ts'
import type { HederaTransaction } from '../transaction.ts'

const text = (label: string, value: string): DeviceTransactionField => ({
  type: 'text',
  label,
  value,
})

const methods: Partial<Record<string, string>> = {
  tokenAssociate: 'Associate Token',
  delegate: 'Delegate',
  undelegate: 'Undelegate',
  redelegate: 'Redelegate',
  claimReward: 'Claim Rewards',
}

export const getHederaDeviceFields: DeviceReview = ({ account, parentAccount, status, ...o }) => {
  const transaction: HederaTransaction = o.transaction
  const { mode = 'send', useAllAmount, gasLimit, valId, assetReference, recipient } = transaction
  const token = account.type === 'TokenAccount' ? account.token : undefined
  const memo = stakingMemos[mode] ?? transaction.memo
  const isPayment = mode === 'send'
  const isCall = isPayment && token?.tokenType === 'erc20'
  const tokenId = isPayment ? token?.contractAddress : assetReference
  const evmAddress = isCall ? toEvmAddress(recipient) : undefined
  const [unit] = getMainAccount(account, parentAccount).currency.units
  const write = (amount: BigNumber) =>
    formatCurrencyUnit(unit, amount, { showCode: true, disableRounding: true })
  return [
    text('Method', methods[mode] ?? (useAllAmount ? 'Transfer All' : 'Transfer')),
    ...(isPayment ? [{ type: 'amount', label: 'Amount' } as const] : []),
    ...(tokenId ? [text('Token', tokenId)] : []),
    ...(evmAddress && evmAddress !== recipient.toLowerCase()
      ? [text('Recipient (0x)', evmAddress)]
      : []),
    ...describeFees(),
    ...(isCall && gasLimit ? [text('Gas Limit', gasLimit.toFixed())] : []),
    ...(valId ? [text('Staked Node ID', valId)] : []),
    ...(memo ? [text('Memo', memo)] : []),
  ]

  /** The device knows nothing of what a token's issuer takes. */
  function describeFees(): DeviceTransactionField[] {
    const { tokenFee } = transaction
    if (status.estimatedFees.isZero()) return []
    if (!tokenFee?.gt(0)) return [{ type: 'fees', label: 'Fees' }]
    return [
      text('Fees', write(status.estimatedFees.minus(tokenFee))),
      text('Issuer’s fee', write(tokenFee)),
    ]
  }
}
