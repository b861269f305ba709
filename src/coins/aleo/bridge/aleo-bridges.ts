import { concat, map } from 'rxjs'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { type GenericBridges, genericCoinBridge } from '#core/generic-bridge/generic-bridge.ts'
import {
  type FamilyBridge,
  SYNC_TYPE_PRIVATE,
  SYNC_TYPE_PUBLIC,
  type SyncConfig,
} from '#core/model/account-bridge.ts'
import { type AleoAccount, getAleoResources } from '../account.ts'
import { hasPrivateSource } from '../modes.ts'
import { checkPrivatePayment, estimatePrivateFee } from '../transaction/private-payment.ts'
import { settleMode } from '../transaction/settle-mode.ts'
import { settleUnbonding, warnOfWholeStake } from '../transaction/settle-unbonding.ts'
import type { AleoTransaction } from '../transaction.ts'
import { syncPrivatePart } from './private-sync.ts'
import { getPrivatePart, getPublicPart, joinParts } from './two-balances.ts'

type AleoBridge = FamilyBridge<AleoTransaction, AleoAccount>

/** The generic bridge for what everybody can see, and the private balance beside it. */
export async function createAleoBridges(): Promise<Pick<GenericBridges, 'accountBridge'>> {
  const { accountBridge } = await genericCoinBridge('aleo')
  const generic = accountBridge as unknown as AleoBridge

  const bridge: AleoBridge = {
    ...generic,

    sync(account, config) {
      const publicPart = generic
        .sync(getPublicPart(account), config)
        .pipe(
          map(
            update => (latest: AleoAccount) =>
              joinParts(update(getPublicPart(latest)) as AleoAccount, getPrivatePart(latest)),
          ),
        )
      const { isPublic, isPrivate } = chooseParts(account, config)
      return concat(
        ...(isPublic ? [publicPart] : []),
        ...(isPrivate ? [syncPrivatePart(account)] : []),
      ) as ReturnType<AleoBridge['sync']>
    },

    async prepareTransaction(account, given) {
      const transaction = settleMode(account, given)
      if (!hasPrivateSource(transaction)) {
        return generic.prepareTransaction(getPublicPart(account), transaction)
      }
      const fees = estimatePrivateFee(account, transaction)
      return updateTransactionIfChanged(transaction, { fees })
    },

    async getTransactionStatus(account, given) {
      const transaction = settleMode(account, given)
      if (hasPrivateSource(transaction)) return checkPrivatePayment(account, transaction)
      const settled = settleUnbonding(account, transaction)
      const status = await generic.getTransactionStatus(getPublicPart(account), settled)
      return settled === transaction ? status : warnOfWholeStake(account, status)
    },

    async estimateMaxSpendable({ account, parentAccount, transaction }) {
      if (account.type !== 'Account') return new BigNumber(0)
      if (!transaction || !hasPrivateSource(transaction)) {
        return generic.estimateMaxSpendable({
          account: getPublicPart(account),
          parentAccount: parentAccount ?? null,
          transaction: transaction ?? null,
        })
      }
      const blank = { ...generic.createTransaction(account), ...transaction, useAllAmount: true }
      return checkPrivatePayment(account, blank).amount
    },

    signOperation(request) {
      const { account } = request
      const transaction = settleMode(account, request.transaction)
      if (!hasPrivateSource(transaction)) {
        return generic.signOperation({
          ...request,
          account: getPublicPart(account),
          transaction: settleUnbonding(account, transaction),
        })
      }
      const { amount } = checkPrivatePayment(account, transaction)
      const exact = { ...transaction, amount, useAllAmount: false }
      return generic.signOperation({ ...request, transaction: exact })
    },
  }
  return { accountBridge: bridge as unknown as GenericBridges['accountBridge'] }
}

/** The user starts the first search for private coins. From then on, each sync brings one. */
function chooseParts(
  account: AleoAccount,
  { syncType = SYNC_TYPE_PUBLIC | SYNC_TYPE_PRIVATE }: SyncConfig,
) {
  const isPublic = (syncType & SYNC_TYPE_PUBLIC) !== 0
  const resources = getAleoResources(account)
  const isFirst = !resources?.lastPrivateSyncDate
  const isPrivate = (syncType & SYNC_TYPE_PRIVATE) !== 0 && !!resources && !(isFirst && isPublic)
  return { isPublic, isPrivate }
}
