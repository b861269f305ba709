import { getMainAccount } from '#core/accounts/account-parts.ts'
import { textField } from '#core/bridge-builders/device-fields.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { toEvmAddress } from '../address.ts'
import { stakingMemos } from '../config.ts'
import type { HederaTransaction } from '../transaction.ts'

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
  return [
    textField('Method', methods[mode] ?? (useAllAmount ? 'Transfer All' : 'Transfer')),
    ...(isPayment ? [{ type: 'amount', label: 'Amount' } as const] : []),
    ...(tokenId ? [textField('Token', tokenId)] : []),
    ...(evmAddress && evmAddress !== recipient.toLowerCase()
      ? [textField('Recipient (0x)', evmAddress)]
      : []),
    ...describeFees(),
    ...(isCall && gasLimit ? [textField('Gas Limit', gasLimit.toFixed())] : []),
    ...(valId ? [textField('Staked Node ID', valId)] : []),
    ...(memo ? [textField('Memo', memo)] : []),
  ]

  /** The device knows nothing of what a token's issuer takes. */
  function describeFees(): DeviceTransactionField[] {
    const { tokenFee } = transaction
    if (status.estimatedFees.isZero()) return []
    if (!tokenFee?.gt(0)) return [{ type: 'fees', label: 'Fees' }]
    return [
      textField('Fees', formatExactAmount(unit, status.estimatedFees.minus(tokenFee))),
      textField('Issuer’s fee', formatExactAmount(unit, tokenFee)),
    ]
  }
}
