import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { CLOCK_TOLERANCE } from '#core/generic-bridge/chain-time.ts'
import type { CoinApiContext, Crafted } from '#core/model/coin-api.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { isPartyOfKey } from '../address.ts'
import { type CantonConfig, readCantonConfig } from '../config.ts'
import { TopologyChangeError, TransferOfferGoneError } from '../errors.ts'
import { prepareOnboarding, prepareTransaction } from '../node/gateway.ts'
import { checkPrepared, type Wanted } from './check-prepared.ts'
import { type CantonIntent, DEFAULT_WINDOW } from './intent.ts'
import { readPreparedTransaction } from './prepared-transaction.ts'
import { checkOnboarding, toText } from './topology.ts'

/** The gateway builds each transaction. Nothing is signed that does not do what was asked for. */
export async function craftTransaction(
  context: CoinApiContext,
  intent: CantonIntent,
): Promise<Crafted> {
  const { sender: party, senderPublicKey: publicKey = '' } = intent
  if (intent.type === 'onboard') {
    const onboarding = await prepareOnboarding(context, publicKey)
    checkOnboarding(onboarding, publicKey)
    return { transaction: toText(onboarding) }
  }
  if (!isPartyOfKey(party, publicKey)) throw new TopologyChangeError()
  const config = await readCantonConfig(context)
  const { request, wanted } = describe(intent, config)
  const prepared = await findOnService(prepareTransaction(context, party, request))
  if (!prepared) throw new TransferOfferGoneError()
  const { serialized } = prepared
  if (typeof serialized !== 'string') throw new UntrueChainData('The gateway has prepared nothing')
  checkPrepared(readPreparedTransaction(serialized), { party, ...wanted }, config.trustedPackages)
  return { transaction: serialized }
}

const choices: Partial<Record<string, string>> = {
  accept: 'TransferInstruction_Accept',
  reject: 'TransferInstruction_Reject',
  withdraw: 'TransferInstruction_Withdraw',
}

type Description = { request: object; wanted: Omit<Wanted, 'party'> }

function describe(intent: CantonIntent, config: CantonConfig): Description {
  const { type, sender, recipient: receiver, amount, asset, data } = intent
  const choice = choices[type]
  if (choice) {
    const offer = data?.offer
    if (!offer) throw new TransferOfferGoneError()
    const { contractId, instrument_id: id, instrument_admin: admin } = offer
    return {
      request: { type: `transfer-offer-${type}`, contract_id: contractId },
      wanted: {
        choice,
        contractId,
        transfer: {
          sender: offer.sender,
          receiver: offer.receiver,
          amount: BigInt(offer.amount),
          instrument: { id, admin },
        },
      },
    }
  }
  const { expireInSeconds = DEFAULT_WINDOW, pickingStrategy } = data ?? {}
  const { nativeInstrumentId, nativeInstrumentAdmin } = config
  const isNative = asset.type === 'native'
  const id = isNative ? nativeInstrumentId : (asset.assetReference ?? '')
  const memo = intent.memo?.value ?? ''
  return {
    request: {
      type: 'token-transfer-request',
      recipient: receiver,
      amount: String(amount),
      execute_before_secs: expireInSeconds,
      instrument_id: id,
      ...(memo && { reason: memo }),
      ...(pickingStrategy && { picking_strategy: pickingStrategy }),
      ...(!isNative && { instrument_admin: asset.assetOwner }),
    },
    wanted: {
      choice: 'TransferFactory_Transfer',
      transfer: {
        sender,
        receiver,
        amount,
        instrument: { id, admin: isNative ? nativeInstrumentAdmin : asset.assetOwner },
        memo,
        latestEnd: Date.now() + expireInSeconds * 1000 + CLOCK_TOLERANCE,
      },
    },
  }
}
