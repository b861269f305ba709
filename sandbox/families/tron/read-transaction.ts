import { TronWeb, utils } from 'tronweb'

// The chain's own library reads what the wallet wrote.

type Raw = {
  getContractList(): { getType(): number }[]
  serializeBinary(): Uint8Array
}
type Signed = { getRawData(): Raw; getSignatureList_asU8(): Uint8Array[] }
declare global {
  /** The library's messages, which it leaves here. */
  var TronWebProto: {
    Transaction: {
      deserializeBinary(bytes: Uint8Array): Signed
      raw: { deserializeBinary(bytes: Uint8Array): Raw }
      Contract: { ContractType: Record<string, number> }
    }
  }
}

export type ReadTransaction = {
  hash: string
  type: string
  /** Addresses are those that people read, numbers are numbers. */
  value: Record<string, unknown> & { owner_address: string }
  /** Of a token's contract. */
  call?: { to: string; amount: bigint }
  memo: string
  feeLimit: number
  expiration: number
  /** Of the block that the transaction names. */
  blockBytes: string
  blockHash: string
  /** As nodes list it. */
  json: { contract: object[]; [name: string]: unknown }
}

export function readRaw(hex: string): ReadTransaction {
  const bytes = Buffer.from(hex, 'hex')
  const number = TronWebProto.Transaction.raw
    .deserializeBinary(bytes)
    .getContractList()[0]
    ?.getType()
  const names = Object.entries(TronWebProto.Transaction.Contract.ContractType)
  const upperName = names.find(([, one]) => one === number)?.[0]
  const type = contractNames.find(name => name.toUpperCase() === upperName)
  if (!type) throw new Error(`The sandbox knows no ${upperName}`)
  const json = withLowerCase(utils.deserializeTx.deserializeTransaction(type, hex))
  const value = withReadableAddresses(json.contract[0].parameter.value) as ReadTransaction['value']
  return {
    hash: String(utils.ethersUtils.sha256(`0x${hex}`)).slice(2),
    type,
    value,
    ...(String(value.data).startsWith(TRANSFER) && {
      call: readCall(String(value.data).slice(TRANSFER.length)),
    }),
    memo: json.data ? TronWeb.toUtf8(json.data) : '',
    feeLimit: json.fee_limit,
    expiration: json.expiration,
    blockBytes: json.ref_block_bytes,
    blockHash: json.ref_block_hash,
    json,
  }
}

/** Nodes write bytes so. */
const withLowerCase = (json: object) =>
  JSON.parse(JSON.stringify(json), (_name, value) =>
    typeof value === 'string' && /^[0-9A-F]+$/.test(value) ? value.toLowerCase() : value,
  )

const contractNames = [
  'TransferContract',
  'TransferAssetContract',
  'TriggerSmartContract',
  'VoteWitnessContract',
  'WithdrawBalanceContract',
  'FreezeBalanceV2Contract',
  'UnfreezeBalanceV2Contract',
  'WithdrawExpireUnfreezeContract',
  'DelegateResourceContract',
  'UnDelegateResourceContract',
]

const TRANSFER = 'a9059cbb'

/** What `transfer(address,uint256)` gets. */
export function readCall(parameter: string): { to: string; amount: bigint } {
  const [to, amount] = utils.abi.decodeParams([], ['address', 'uint256'], `0x${parameter}`)
  return { to: TronWeb.address.fromHex(to), amount: BigInt(amount) }
}

function withReadableAddresses(value: unknown): unknown {
  if (typeof value === 'string' && /^41[0-9a-f]{40}$/i.test(value)) {
    return TronWeb.address.fromHex(value)
  }
  if (Array.isArray(value)) return value.map(withReadableAddresses)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, part]) => [name, withReadableAddresses(part)]),
  )
}
