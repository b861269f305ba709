import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { type CantonConfig, isNativeInstrument, readCantonConfig } from '../config.ts'
import { fetchOperations, type OperationRecord, operationRecord } from '../node/gateway.ts'
import { toAsset } from './balances.ts'

/** Newest first. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor, minHeight }: PageOptions,
): Promise<Page<ChainOperation>> {
  const [{ operations, next }, config] = await Promise.all([
    fetchOperations(context, address, { cursor, from_height: minHeight }),
    readCantonConfig(context),
  ])
  return {
    items: await readRecords('canton', operations, record =>
      toOperations(operationRecord.parse(record), address, config),
    ),
    ...(next && { next }),
  }
}

/** What has been offered still belongs to its sender. */
function findTypes({ type, sender, receiver }: OperationRecord, address: string): string[] {
  const isSender = sender === address
  const isReceiver = receiver === address
  switch (type) {
    case 'transfer':
      // Who pays themselves joins their coins.
      if (isSender && isReceiver) return ['FEES']
      return [...(isSender ? ['OUT'] : []), ...(isReceiver ? ['IN'] : [])]
    case 'offer':
      return isSender ? ['LOCK'] : []
    case 'offer_accepted':
      return [isSender ? 'OUT' : 'IN']
    case 'offer_returned':
      return isSender ? ['UNLOCK'] : []
    case 'onboarding':
      return ['CREATE']
    default:
      return []
  }
}

function toOperations(
  record: OperationRecord,
  address: string,
  config: CantonConfig,
): ChainOperation[] {
  const { hash, sender, receiver, reason, height, instrument_id: id, instrument_admin } = record
  const isToken = record.type !== 'onboarding' && !isNativeInstrument(config, id, instrument_admin)
  const date = new Date(record.time)
  const fees = BigInt(record.fee)
  const common = {
    senders: [sender],
    recipients: receiver ? [receiver] : [],
    tx: {
      hash,
      block: { height, hash: '', time: date },
      fees: 0n,
      feesPayer: sender,
      date,
      failed: false,
    },
    ...(reason && { details: { memo: reason } }),
  }
  const withFees = { ...common, tx: { ...common.tx, fees } }
  const moves = findTypes(record, address).map(type => {
    const value = type === 'FEES' ? 0n : BigInt(record.amount)
    const isTokenMove = isToken && type !== 'FEES'
    return {
      ...(isTokenMove ? common : withFees),
      id: `${hash} ${type}`,
      type,
      value,
      asset: isTokenMove ? toAsset(id, instrument_admin ?? '') : { type: 'native' },
    }
  })
  const paysForToken = isToken && sender === address && fees > 0n
  const isPaid = moves.some(({ type }) => type === 'FEES')
  if (!paysForToken || isPaid) return moves
  const payment = { ...withFees, id: `${hash} FEES`, type: 'FEES', value: 0n }
  return [...moves, { ...payment, asset: { type: 'native' } }]
}
