import { getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { getBitcoinWalletAccount } from '../account.ts'
import { estimateAccountMaxSpendable } from '../build/picking/max-spendable.ts'
import { getNetworkInfo } from '../node/network-info.ts'
import type { BitcoinTransaction } from '../transaction.ts'
import { canPay } from './field-errors.ts'
import { listExcludedUtxos } from './payment-request.ts'

type Asked = {
  account: AccountLike
  parentAccount?: Account | null
  transaction?: Partial<BitcoinTransaction> | null
}

export async function estimateMaxSpendable({
  account,
  parentAccount,
  transaction,
}: Asked): Promise<BigNumber> {
  const mainAccount = getMainAccount(account, parentAccount)
  const { xpub: engine } = getBitcoinWalletAccount(mainAccount)
  const { feePerByte, opReturnData, recipient = '' } = transaction ?? {}
  const max = estimateAccountMaxSpendable(engine, {
    // While the user types, the size of an own address stands in for the recipient's.
    destAddress: canPay(mainAccount, recipient) ? recipient : engine.freshAddress,
    feePerByte: feePerByte ?? (await getDefaultFee(mainAccount)),
    opReturnData,
    excludedUTXOs: listExcludedUtxos(mainAccount, transaction),
  })
  return BigNumber.max(max, 0)
}

async function getDefaultFee({ currency }: Account): Promise<BigNumber> {
  return (await getNetworkInfo(currency.id)).feeItems.defaultFeePerByte
}
