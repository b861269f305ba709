import { concat, defer, map } from 'rxjs'
import { getMainAccount, subAccountById } from '#core/accounts/account-parts.ts'
import { keepReviewedAmount } from '#core/bridge-builders/reviewed-amounts.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import { type GenericBridges, genericCoinBridge } from '#core/generic-bridge/generic-bridge.ts'
import {
  type FamilyBridge,
  SYNC_TYPE_PRIVATE,
  type SyncConfig,
} from '#core/model/account-bridge.ts'
import { type AleoAccount, getAleoResources, isPrivateOperation } from '../account.ts'
import { hasPrivateSource } from '../modes.ts'
import { readScanProgress } from '../node/scanner.ts'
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
      if (isStakeUnderWay(account, transaction)) {
        const amount = new PreviousTransactionPending()
        return { ...status, errors: { ...status.errors, amount } }
      }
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

    /** The history tells, and of private payments the records, once the service has found them all. */
    async hasTrace({ currency, aleoResources }, operation) {
      const { provableId } = aleoResources?.provableApi ?? {}
      if (!provableId || !isPrivateOperation(operation)) return false
      // Who pays again meanwhile could pay twice.
      const progress = await readScanProgress(currency.id, provableId)
      if (progress < 100) throw new PreviousTransactionPending()
      return false
    },

    signOperation: request =>
      defer(() => {
        const { account, reviewed } = request
        const transaction = settleMode(account, request.transaction)
        if (isStakeUnderWay(account, transaction)) throw new PreviousTransactionPending()
        if (!hasPrivateSource(transaction)) {
          return generic.signOperation({
            ...request,
            account: getPublicPart(account),
            transaction: settleUnbonding(account, transaction),
          })
        }
        const { amount: most, errors } = checkPrivatePayment(account, transaction)
        const [error] = Object.values(errors)
        if (error) throw error
        const amount = transaction.useAllAmount ? keepReviewedAmount(most, reviewed) : most
        const exact = { ...transaction, amount, useAllAmount: false }
        return generic.signOperation({ ...request, transaction: exact })
      }),
  }
  return { accountBridge: bridge as unknown as GenericBridges['accountBridge'] }
}

const stakeTypes = ['BOND', 'UNBOND', 'WITHDRAW_UNBONDED']

/** What can be staked or taken back follows from the stake, which the one on its way still changes. */
const isStakeUnderWay = ({ pendingOperations }: AleoAccount, { mode }: AleoTransaction): boolean =>
  /bond/.test(mode ?? '') && pendingOperations.some(({ type }) => stakeTypes.includes(type))

/** The user starts the first search for private coins. From then on, each sync brings one. */
function isPrivateDue(account: AleoAccount, { syncType }: SyncConfig): boolean {
  const resources = getAleoResources(account)
  return !!resources && (!!resources.lastPrivateSyncDate || syncType === SYNC_TYPE_PRIVATE)
}
