import type { Intent } from '#core/model/coin-api.ts'
import { getCosmosChain, getDenom } from '../config.ts'
import type { Message, SignDocument } from './encode-transaction.ts'

/** Stakes say by whose wallet they were made. */
export const MAKER = 'Taliso Kova'

type Content = Pick<SignDocument, 'msgs' | 'memo'>

/** What the intent asks the chain for. */
export function buildContent(currencyId: string, intent: Intent): Content {
  const memo = intent.memo?.value ?? ''
  return {
    msgs: buildMessages(currencyId, intent),
    memo: intent.type === 'send' ? memo : memo || MAKER,
  }
}

function buildMessages(currencyId: string, intent: Intent): Message[] {
  const { type, sender, recipient, amount, valAddress = '', dstValAddress = '' } = intent
  const coin = { denom: getDenom(currencyId), amount: String(amount) }
  const stake = { delegator_address: sender, validator_address: valAddress }
  const claim = { type: 'cosmos-sdk/MsgWithdrawDelegationReward', value: stake }
  const toStakingMessage = (name: string, value: Message['value']): Message =>
    getCosmosChain(currencyId).hasEpochs
      ? { type: `/babylon.epoching.v1.MsgWrapped${name}`, value: { msg: value } }
      : { type: `cosmos-sdk/Msg${name}`, value }

  switch (type) {
    case 'send': {
      const value = { from_address: sender, to_address: recipient, amount: [coin] }
      return [{ type: 'cosmos-sdk/MsgSend', value }]
    }
    case 'delegate':
      return [toStakingMessage('Delegate', { ...stake, amount: coin })]
    case 'undelegate':
      return [toStakingMessage('Undelegate', { ...stake, amount: coin })]
    case 'redelegate': {
      const value = {
        delegator_address: sender,
        validator_src_address: valAddress,
        validator_dst_address: dstValAddress,
        amount: coin,
      }
      return [toStakingMessage('BeginRedelegate', value)]
    }
    case 'claimReward':
      return [claim]
    case 'compoundReward':
      return [claim, toStakingMessage('Delegate', { ...stake, amount: coin })]
    default:
      throw new Error(`unsupported staking mode: ${type}`)
  }
}
