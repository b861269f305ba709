import { bcs } from '@mysten/sui/bcs'
import type { Argument } from '@mysten/sui/transactions'
import { fromBase64, normalizeStructTag } from '@mysten/sui/utils'
import { type Holdings, type Owned, SUI } from './holdings.ts'
import type { SuiTransactionData } from './read-transaction.ts'

export type SuiEvent = { type: string; json: Record<string, string> }
/** What commands pass on. It has an id when it was there before. */
export type Thing = Pick<Owned, 'type' | 'value' | 'poolId' | 'activationEpoch'> &
  Partial<Pick<Owned, 'id' | 'version'>>

export type Stage = ReturnType<typeof openStage>

/** The inputs of a transaction, taken out of the holdings while it runs. */
export function openStage(data: SuiTransactionData, holdings: Holdings, epoch: bigint) {
  const sender = data.sender ?? ''
  const used = new Set<Thing>()
  const taken = new Set<string>()
  const results: Thing[][] = []

  const take = ({ objectId, digest }: { objectId: string; digest: string }): Thing => {
    const found = holdings.objects.get(objectId)
    if (found?.owner !== sender) throw new Error(`${objectId} is not the sender's`)
    if (found.digest !== digest) throw new Error(`${objectId} has changed`)
    holdings.objects.delete(objectId)
    taken.add(objectId)
    return { ...found }
  }

  const [gasCoin, ...others] = (data.gasData.payment ?? []).map(take)
  if (gasCoin) for (const { value } of others) gasCoin.value += value
  else if (!data.expiration?.ValidDuring) throw new Error('gas from funds needs an expiration')
  if ((gasCoin?.value ?? holdings.getFunds(sender, SUI)) < BigInt(data.gasData.budget ?? 0)) {
    throw new Error('the balance of the gas is too low for its budget')
  }

  const inputs = data.inputs.map((input): Thing | Uint8Array => {
    if (input.Pure) return fromBase64(input.Pure.bytes)
    if (input.Object?.ImmOrOwnedObject) return take(input.Object.ImmOrOwnedObject)
    if (!input.FundsWithdrawal) return new Uint8Array() // the chain's own state
    const type = normalizeStructTag(input.FundsWithdrawal.typeArg.Balance ?? '')
    const value = BigInt(input.FundsWithdrawal.reservation.MaxAmountU64 ?? 0)
    holdings.changeFunds(sender, type, -value)
    return { type, value }
  })

  const read = (argument: Argument) => {
    switch (argument.$kind) {
      case 'GasCoin':
        return gasCoin
      case 'Input':
        return inputs[argument.Input]
      case 'Result':
        return results[argument.Result]?.[0]
      default:
        return results[argument.NestedResult[0]]?.[argument.NestedResult[1]]
    }
  }
  const getThing = (argument: Argument): Thing => {
    const value = read(argument)
    if (!value || value instanceof Uint8Array) throw new Error('an object was expected')
    return value
  }
  const getBytes = (argument: Argument): Uint8Array => {
    const value = read(argument)
    if (!(value instanceof Uint8Array)) throw new Error('a value was expected')
    return value
  }

  return {
    holdings,
    epoch,
    sender,
    gasCoin,
    results,
    events: [] as SuiEvent[],
    getThing,
    getAddress: (argument: Argument) => bcs.Address.parse(getBytes(argument)),
    getAmount: (argument: Argument) => BigInt(bcs.u64().parse(getBytes(argument))),
    countTaken: () => taken.size,

    /** It goes somewhere else now. */
    use(argument: Argument): Thing {
      const thing = getThing(argument)
      if (used.has(thing)) throw new Error('it was given away already')
      used.add(thing)
      return thing
    },

    split(whole: Thing, value: bigint): Thing {
      if (value > whole.value) throw new Error('insufficient coin balance')
      whole.value -= value
      const { id: _id, version: _version, ...part } = whole
      return { ...part, value }
    },

    returnRest(): void {
      for (const rest of inputs) {
        if (!(rest instanceof Uint8Array) && rest.id && !used.has(rest)) holdings.put(sender, rest)
      }
    },
  }
}
