import { bcs } from '@mysten/sui/bcs'
import { normalizeStructTag, toBase58 } from '@mysten/sui/utils'
import { blake2b } from '@noble/hashes/blake2.js'
import { hashOf } from '../../services/hash.ts'

export const SUI = normalizeStructTag('0x2::sui::SUI')
export const STAKED_SUI = normalizeStructTag('0x3::staking_pool::StakedSui')

/** A coin of `type`, or a stake in a pool. */
export type Thing = { type: string; value: bigint; poolId?: string; activationEpoch?: bigint }
export type Owned = Thing & { id: string; version: bigint; digest: string; owner: string }

/** Who owns what: objects, and funds that lie outside them. */
export class Holdings {
  objects = new Map<string, Owned>()
  funds = new Map<string, bigint>()
  #count = 0

  clone(): Holdings {
    const copy = new Holdings()
    copy.objects = new Map(this.objects)
    copy.funds = new Map(this.funds)
    copy.#count = this.#count
    return copy
  }

  /** An object that was changed keeps its id, and gets another version. */
  put(owner: string, thing: Thing & { id?: string; version?: bigint }): void {
    const id = thing.id ?? `0x${hashOf(`object ${++this.#count}`)}`
    const version = (thing.version ?? 0n) + 1n
    const object = { ...thing, id, version, owner }
    const bytes = Buffer.concat([Buffer.from('Object::'), writeObject(object)])
    const digest = toBase58(blake2b(bytes, { dkLen: 32 }))
    this.objects.set(id, { ...object, digest })
  }

  getFunds = (owner: string, type: string): bigint => this.funds.get(`${owner} ${type}`) ?? 0n

  changeFunds(owner: string, type: string, change: bigint): void {
    const funds = this.getFunds(owner, type) + change
    if (funds < 0n) throw new Error('insufficient funds for withdraw')
    this.funds.set(`${owner} ${type}`, funds)
  }

  list = (owner: string, type: string): Owned[] =>
    [...this.objects.values()].filter(one => one.owner === owner && one.type === type)

  /** By "owner type", without the stakes. */
  sumUp(): Map<string, bigint> {
    const sums = new Map(this.funds)
    for (const { owner, type, value } of this.objects.values()) {
      if (type === STAKED_SUI) continue
      sums.set(`${owner} ${type}`, (sums.get(`${owner} ${type}`) ?? 0n) + value)
    }
    return sums
  }
}

const StakedSui = bcs.struct('StakedSui', {
  id: bcs.Address,
  poolId: bcs.Address,
  activationEpoch: bcs.u64(),
  principal: bcs.u64(),
})
const Coin = bcs.struct('Coin', { id: bcs.Address, balance: bcs.u64() })

/** What the object's own contract keeps. */
export function writeContents({ id, type, value, ...stake }: Omit<Owned, 'digest'>): Uint8Array {
  if (type !== STAKED_SUI) return Coin.serialize({ id, balance: value }).toBytes()
  const { poolId = '', activationEpoch = 0n } = stake
  return StakedSui.serialize({ id, poolId, activationEpoch, principal: value }).toBytes()
}

/** As the chain stores it. */
export function writeObject(object: Omit<Owned, 'digest'>): Uint8Array {
  const { type, version, owner } = object
  const Move = {
    type:
      type === SUI ? { GasCoin: null } : type === STAKED_SUI ? { StakedSui: null } : { Coin: type },
    hasPublicTransfer: true,
    version,
    contents: writeContents(object),
  }
  const previousTransaction = toBase58(new Uint8Array(32))
  return bcs.Object.serialize({
    data: { Move },
    owner: { AddressOwner: owner },
    previousTransaction,
    storageRebate: 978_120n,
  }).toBytes()
}
