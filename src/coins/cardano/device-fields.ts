import { getAccountUnit, getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { textField } from '#core/bridge-builders/device-fields.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import {
  type CardanoAccount,
  fromDelegationRaw,
  getResources,
  getXpub,
  mustVoteFirst,
} from './account.ts'
import { getStakeCredential } from './address/account-key.ts'
import { encodePoolId, readAddress } from './address/address-text.ts'
import { formatCardanoPath } from './address/path.ts'
import { getNetworkParameters } from './network-parameters.ts'
import { decodeAssetName } from './tokens.ts'
import { getLeastCoins, parseAddress } from './transaction/library.ts'
import { getPaidToken, getTokenAccount } from './transaction/pay.ts'
import type { CardanoTransaction } from './transaction.ts'

const write = (account: AccountLike, amount: BigNumber) =>
  formatExactAmount(getAccountUnit(account), amount)

/** In the order of the device. */
export const getCardanoDeviceTransactionFields: DeviceReview = ({
  account,
  parentAccount,
  transaction,
}) => {
  const mainAccount = getMainAccount(account, parentAccount) as CardanoAccount
  const { fees, mode } = transaction as CardanoTransaction
  return [
    ...(fees ? [textField('Transaction Fee', write(mainAccount, fees))] : []),
    ...(mode === 'send'
      ? describePayment(mainAccount, transaction)
      : describeStake(mainAccount, transaction)),
  ]
}

function describePayment(
  account: CardanoAccount,
  transaction: CardanoTransaction,
): DeviceTransactionField[] {
  const { amount, subAccountId, recipient, protocolParams } = transaction
  if (!subAccountId) return [{ type: 'amount', label: 'Amount', value: write(account, amount) }]
  const token = getPaidToken(account, transaction)
  const address = readAddress(recipient, getNetworkParameters(account.currency.id).networkId)
  // The rules by which it was built, which may be newer than the account's.
  const { utxoCostPerByte } = protocolParams ?? getResources(account).protocolParams
  const coins = address && getLeastCoins(parseAddress(address), [token], utxoCostPerByte)
  const value = write(getTokenAccount(account, subAccountId), token.amount)
  return [
    // Tokens never travel alone.
    ...(coins ? [textField('ADA', write(account, coins))] : []),
    textField('Token Name', decodeAssetName(token.assetName)),
    { type: 'amount', label: 'Amount', value },
  ]
}

function describeStake(
  account: CardanoAccount,
  { mode, poolId, delegation: raw, protocolParams }: CardanoTransaction,
): DeviceTransactionField[] {
  const delegation = raw ? fromDelegationRaw(raw) : undefined
  const stakingKey = textField(
    'Staking key',
    formatCardanoPath(getStakeCredential(getXpub(account), account.index).path),
  )
  const rewards =
    delegation?.hasVote && delegation.rewards.gt(0)
      ? [textField('Withdrawn rewards', write(account, delegation.rewards))]
      : []
  if (mode === 'undelegate') return [stakingKey, ...rewards]
  const deposit = new BigNumber(protocolParams?.stakeKeyDeposit ?? 0)
  return [
    stakingKey,
    ...(poolId ? [textField('Delegate stake to', encodePoolId(poolId, account.currency.id))] : []),
    ...(delegation?.status ? [] : [textField('Deposit', write(account, deposit))]),
    ...(delegation && mustVoteFirst(delegation)
      ? [textField('Delegate vote to', 'Always abstain')]
      : []),
    ...rewards,
  ]
}
