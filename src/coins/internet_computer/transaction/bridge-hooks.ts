import { decodeAccountId } from '#core/accounts/account-id.ts'
import type { AmountUse, GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { OperationType } from '#core/model/operation.ts'
import { findNeuronById } from '../account.ts'
import { principalOfKey } from '../address.ts'
import { labelNeuronOperations } from '../staking/label-operations.ts'
import { type IcpTransaction, isTransfer, modeLabels } from '../transaction.ts'
import type { NeuronData } from './craft-transaction.ts'

const aboutNeurons = Object.keys(modeLabels)
  .filter(mode => !isTransfer(mode))
  .map(mode => [mode, ['NONE', 'none']] as const)

const modes: Record<string, readonly [OperationType, AmountUse]> = {
  ...Object.fromEntries(aboutNeurons),
  create_neuron: ['STAKE_NEURON', 'spent'],
  increase_stake: ['TOP_UP_NEURON', 'spent'],
}

/** In what the Internet Computer differs from the others on the generic bridge. */
export const icpBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  modes,
  accountIdFromPublicKey: true,
  syncVersion: '1',

  buildIntentData(transaction: IcpTransaction, account): NeuronData | undefined {
    if (isTransfer(transaction.mode ?? 'send')) return undefined
    return {
      type: 'neuron',
      fields: transaction,
      amount: BigInt(transaction.amount.toFixed(0)),
      stake: findNeuronById(account, transaction.neuronId)?.stake ?? 0n,
    }
  },

  // The device shows other words for a new neuron.
  getDeviceSignOptions: transaction => ({
    isStake: 'mode' in transaction && transaction.mode === 'create_neuron',
  }),

  describeOptimisticOperation(methodName, _account, transaction: IcpTransaction) {
    if (isTransfer(methodName)) return undefined
    // What it does to the neurons is known once the network has carried it out.
    return { extra: { methodName, transaction } }
  },

  adaptOperations: ({ id }, operations) =>
    labelNeuronOperations(operations, [], principalOfKey(decodeAccountId(id).xpubOrAddress)),
}
