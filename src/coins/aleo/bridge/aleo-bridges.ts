import { concat, map } from 'rxjs'
import { getMainAccount, subAccountById } from '#core/accounts/account-parts.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { type GenericBridges, genericCoinBridge } from '#core/generic-bridge/generic-bridge.ts'
import {
  type FamilyBridge,
  SYNC_TYPE_PRIVATE,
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
              joinParts(
                update(getPublicPart(latest)) as AleoAccount,
                getPrivatePart(latest, config.blacklistedTokenIds),
              ),
          ),
        )
      // Never the private part alone: coins that have just come there would count in both.
      return concat(
        publicPart,
        ...(isPrivateDue(account, config) ? [syncPrivatePart(account, config)] : []),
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
      const mainAccount: AleoAccount = getMainAccount(account, parentAccount)
      const subAccountId = account === mainAccount ? null : account.id
      const blank = generic.createTransaction(mainAccount)
      const all = settleMode(mainAccount, { ...blank, ...transaction, subAccountId })
      if (hasPrivateSource(all)) {
        return checkPrivatePayment(mainAccount, { ...all, useAllAmount: true }).amount
      }
      const publicPart = getPublicPart(mainAccount)
      const token = subAccountId && subAccountById(publicPart, subAccountId)
      return generic.estimateMaxSpendable({
        account: token || publicPart,
        parentAccount: token ? publicPart : null,
        transaction: all,
      })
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
function isPrivateDue(account: AleoAccount, { syncType }: SyncConfig): boolean {
  const resources = getAleoResources(account)
  return !!resources && (!!resources.lastPrivateSyncDate || syncType === SYNC_TYPE_PRIVATE)
}
