import type { ProtobufMessage } from '#core/encoding/protobuf.ts'
import { addressBytes } from '../address.ts'
import type { TronIntent, TronVote } from '../intent.ts'
import { encodeTokenTransfer, type TronContract } from './encode-transaction.ts'

/** What the intent asks the chain to do. */
export function buildContract(intent: TronIntent): TronContract {
  const { type, sender, recipient, amount, data } = intent
  const owner: ProtobufMessage = [[1, addressBytes(sender)]]
  const resource = data?.resource === 'ENERGY' ? 1n : 0n
  switch (type) {
    case 'send':
      return buildPayment(intent)
    case 'freeze':
    case 'unfreeze':
      return {
        name: type === 'freeze' ? 'FreezeBalanceV2Contract' : 'UnfreezeBalanceV2Contract',
        fields: [...owner, [2, amount], [3, resource]],
      }
    case 'vote':
      return {
        name: 'VoteWitnessContract',
        fields: [...owner, ...(data?.votes ?? []).map(encodeVote)],
      }
    case 'claimReward':
      return { name: 'WithdrawBalanceContract', fields: owner }
    case 'withdrawExpireUnfreeze':
      return { name: 'WithdrawExpireUnfreezeContract', fields: owner }
    case 'unDelegateResource':
      return {
        name: 'UnDelegateResourceContract',
        fields: [...owner, [2, resource], [3, amount], [4, addressBytes(recipient)]],
      }
    case 'legacyUnfreeze':
      return {
        name: 'UnfreezeBalanceContract',
        fields: [...owner, [10, resource], [15, recipient ? addressBytes(recipient) : undefined]],
      }
    default:
      throw new Error(`unsupported Tron intent type for crafting: ${type}`)
  }
}

function buildPayment({ sender, recipient, amount, asset }: TronIntent): TronContract {
  const from = addressBytes(sender)
  const to = addressBytes(recipient)
  const { type, assetReference = '' } = asset
  if (type === 'trc20') {
    const data = encodeTokenTransfer(recipient, amount)
    return {
      name: 'TriggerSmartContract',
      fields: [
        [1, from],
        [2, addressBytes(assetReference)],
        [4, data],
      ],
    }
  }
  if (type === 'trc10') {
    return {
      name: 'TransferAssetContract',
      fields: [
        [1, assetReference],
        [2, from],
        [3, to],
        [4, amount],
      ],
    }
  }
  return {
    name: 'TransferContract',
    fields: [
      [1, from],
      [2, to],
      [3, amount],
    ],
  }
}

function encodeVote({ address, voteCount }: TronVote): ProtobufMessage[number] {
  const vote: ProtobufMessage = [
    [1, addressBytes(address)],
    [2, BigInt(voteCount)],
  ]
  return [2, vote]
}
