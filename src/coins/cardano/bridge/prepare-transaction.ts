import { getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import { type CardanoAccount, getResources, getXpub, toDelegationRaw } from '../account.ts'
import { getStakeCredential } from '../address/account-key.ts'
import { joinBaseAddress, writeAddress } from '../address/address-text.ts'
import { getCardanoConfig } from '../config.ts'
import { getNetworkParameters } from '../network-parameters.ts'
import { getDelegationInfo, getNetworkInfo } from '../node/indexer.ts'
import { buildTransaction } from '../transaction/build-transaction.ts'
import { readBuiltAmounts } from '../transaction/built-amounts.ts'
import { type CardanoTransaction, createTransaction } from '../transaction.ts'

export async function prepareTransaction(
  account: CardanoAccount,
  transaction: CardanoTransaction,
): Promise<CardanoTransaction> {
  const settled = await askChain(account, transaction)
  return updateTransactionIfChanged(transaction, { ...settled, ...tryToBuild(account, settled) })
}

/** The rules, and for stakes the rewards of today: those of the last sync may be of another epoch. */
async function askChain(
  account: CardanoAccount,
  transaction: CardanoTransaction,
): Promise<CardanoTransaction> {
  const config = getCardanoConfig(account.currency)
  const askRules = async () =>
    transaction.protocolParams ?? (await getNetworkInfo(config)).protocolParams
  if (transaction.mode === 'send') return { ...transaction, protocolParams: await askRules() }
  const { key } = getStakeCredential(getXpub(account), account.index)
  const [protocolParams, found] = await Promise.all([askRules(), getDelegationInfo(config, key)])
  return { ...transaction, protocolParams, delegation: found ? toDelegationRaw(found) : null }
}

/** The status says why a transaction cannot be built. */
function tryToBuild(account: CardanoAccount, transaction: CardanoTransaction) {
  try {
    return readBuiltAmounts(buildTransaction(account, transaction), account, transaction)
  } catch {
    return { fees: new BigNumber(0), amount: transaction.amount }
  }
}

const NO_KEY = '0'.repeat(56)

/** Of no one, and as long as the usual address. */
export function getNobodysAddress({ currency }: Pick<CardanoAccount, 'currency'>): string {
  return writeAddress(joinBaseAddress(getNetworkParameters(currency.id).networkId, NO_KEY, NO_KEY))
}

export async function estimateMaxSpendable({
  account,
  parentAccount,
  transaction,
}: Parameters<AccountBridge<CardanoTransaction>['estimateMaxSpendable']>[0]): Promise<BigNumber> {
  const mainAccount: CardanoAccount = getMainAccount(account, parentAccount)
  if (getResources(mainAccount).utxos.length === 0) return new BigNumber(0)
  if (account.type === 'TokenAccount') return account.balance
  const everything = await askChain(mainAccount, {
    ...createTransaction(),
    ...transaction,
    mode: 'send',
    subAccountId: null,
    recipient: transaction?.recipient || getNobodysAddress(mainAccount),
    useAllAmount: true,
  })
  try {
    const built = buildTransaction(mainAccount, everything)
    return readBuiltAmounts(built, mainAccount, everything).amount
  } catch (error) {
    log('cardano-error', `Failed to estimate max spendable: ${toError(error)}`)
    return new BigNumber(0)
  }
}
