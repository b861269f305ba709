import { findNeuronById, type IcpAccount } from '../account.ts'
import { getNeuronAccount, principalOfKey } from '../address.ts'
import type { IcpTransaction } from '../transaction.ts'

/** Where a stake has to go. A new neuron gets its number, and keeps it whenever it is prepared anew. */
export function aimAtNeuron(
  account: IcpAccount,
  { mode, recipient, neuronId }: IcpTransaction,
): Partial<IcpTransaction> {
  if (mode === 'create_neuron' && !recipient && account.xpub) {
    const nonce = drawNonce()
    return {
      recipient: getNeuronAccount(principalOfKey(account.xpub), nonce),
      memo: String(nonce),
    }
  }
  if (mode === 'increase_stake') {
    const neuron = findNeuronById(account, neuronId)
    if (neuron) return { recipient: neuron.accountIdentifier, memo: undefined }
  }
  return {}
}

/** From 1 to the largest number that JavaScript knows exactly. */
function drawNonce(): bigint {
  const [random = 0n] = crypto.getRandomValues(new BigUint64Array(1))
  return random >> 11n || 1n
}
