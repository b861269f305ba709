import { concatBytes } from '@noble/hashes/utils.js'
import type { PolkadotIntent } from '../intent.ts'
import type { Runtime } from '../node/runtime.ts'

type Call = [pallet: string, name: string, values?: object]

const toAccount = (address: string) => ({ type: 'Id', value: address })

/** What the transaction asks the chain to do. */
export function describeCall(intent: PolkadotIntent): Call {
  const { type, recipient, amount: value, useAllAmount, data } = intent
  switch (type) {
    case 'send': {
      const dest = toAccount(recipient)
      return useAllAmount
        ? ['Balances', 'transfer_all', { dest, keep_alive: false }]
        : ['Balances', 'transfer_keep_alive', { dest, value }]
    }
    case 'bond':
      return data.isFirstBond
        ? ['Staking', 'bond', { value, payee: { type: data.rewardDestination ?? 'Stash' } }]
        : ['Staking', 'bond_extra', { max_additional: value }]
    case 'unbond':
    case 'rebond':
      return ['Staking', type, { value }]
    case 'withdrawUnbonded':
      return ['Staking', 'withdraw_unbonded', { num_slashing_spans: data.numSlashingSpans }]
    case 'nominate':
      return ['Staking', 'nominate', { targets: data.validators.map(toAccount) }]
    case 'chill':
      return ['Staking', 'chill']
    case 'setController':
      return ['Staking', 'set_controller']
    case 'claimReward':
      return [
        'Staking',
        'payout_stakers',
        { validator_stash: data.validators[0], era: Number(data.era) },
      ]
    default:
      throw new Error('Unknown mode in transaction')
  }
}

export function encodeCall({ builder }: Pick<Runtime, 'builder'>, intent: PolkadotIntent) {
  const [pallet, name, values] = describeCall(intent)
  const { codec, location } = builder.buildCall(pallet, name)
  return concatBytes(Uint8Array.from(location), codec.enc(values))
}
