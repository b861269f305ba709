import { concatMap } from 'rxjs'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { loadChainModules } from '#core/generic-bridge/chain-module.ts'
import { type GenericBridges, genericCoinBridge } from '#core/generic-bridge/generic-bridge.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { getNeurons, type IcpAccount } from '../account.ts'
import { principalOfKey } from '../address.ts'
import { readIndexedTime } from '../node/ask-canister.ts'
import { withNeurons } from '../staking/label-operations.ts'
import { claimOrRefresh, refreshNeuron, settleNeurons } from '../staking/settle-neurons.ts'
import { aimAtNeuron } from '../transaction/aim-at-neuron.ts'
import { sendNeuronCall } from '../transaction/send-neuron-call.ts'
import type { IcpTransaction } from '../transaction.ts'

type IcpBridge = FamilyBridge<IcpTransaction, IcpAccount>

/** The generic bridge, which knows no neurons. */
export async function createIcpBridges(): Promise<Pick<GenericBridges, 'accountBridge'>> {
  const [{ accountBridge }, modules] = await Promise.all([
    genericCoinBridge('internet_computer'),
    loadChainModules('internet_computer'),
  ])
  const generic = accountBridge as unknown as IcpBridge

  /** Without it, the next sync does the same. */
  async function countStake(account: IcpAccount, { type, recipients, extra }: Operation) {
    const { context } = modules(account.currency)
    try {
      if (type === 'STAKE_NEURON') {
        return await claimOrRefresh(context, principalOfKey(account.xpub ?? ''), BigInt(extra.memo))
      }
      const { fullNeurons } = getNeurons(account)
      const neuron = fullNeurons.find(one => one.accountIdentifier === recipients[0])
      if (neuron?.id !== undefined) await refreshNeuron(context, neuron.id)
    } catch (error) {
      context.logger('icp', 'the stake is not counted yet', String(error))
    }
  }

  const bridge: IcpBridge = {
    ...generic,

    sync: (account, config) =>
      generic.sync(account, config).pipe(
        concatMap(async update => {
          const known = getNeurons(account)
          const synced = withNeurons(update(account), known)
          const fullNeurons = await settleNeurons(modules(account.currency).context, synced)
          return (latest: IcpAccount) => {
            // The device may have told more meanwhile.
            const isNews = getNeurons(latest) === known
            const neurons = isNews ? { ...known, fullNeurons } : getNeurons(latest)
            return withNeurons(update(latest), neurons)
          }
        }),
      ),

    prepareTransaction: (account, transaction) =>
      generic.prepareTransaction(
        account,
        updateTransactionIfChanged(transaction, aimAtNeuron(account, transaction)),
      ),

    async broadcast(request) {
      const { account, signedOperation } = request
      const { operation, signature } = signedOperation
      if (operation.type === 'NONE') {
        return sendNeuronCall(modules(account.currency).context, account, operation, signature)
      }
      const sent = await generic.broadcast(request)
      if (sent.type === 'OUT') return sent
      const id = await countStake(account, sent)
      return id === undefined
        ? sent
        : { ...sent, extra: { ...sent.extra, createdNeuronId: String(id) } }
    },

    getLatestBlockTime: ({ currency }) => readIndexedTime(modules(currency).context),
  }
  return { accountBridge: bridge as unknown as GenericBridges['accountBridge'] }
}
