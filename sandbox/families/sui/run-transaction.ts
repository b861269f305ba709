import type { Argument } from '@mysten/sui/transactions'
import { type Holdings, SUI } from './holdings.ts'
import { moveFunctions } from './move-functions.ts'
import type { SuiTransactionData } from './read-transaction.ts'
import { openStage, type Stage, type SuiEvent, type Thing } from './stage.ts'

export type Gas = { computationCost: bigint; storageCost: bigint; storageRebate: bigint }
export type Outcome = { holdings: Holdings; gas: Gas; events: SuiEvent[] }

const COMPUTATION_COST = 750_000n
/** Of each object that is written, and what comes back of one that is read. */
const STORAGE_COST = 988_000n
const STORAGE_REBATE = 978_120n

/** Runs the commands that a wallet sends on a copy of the holdings. What the chain refuses, throws. */
export function runTransaction(data: SuiTransactionData, before: Holdings, epoch: bigint): Outcome {
  const stage = openStage(data, before.clone(), epoch)
  for (const command of data.commands) stage.results.push(runCommand(stage, command))
  stage.returnRest()

  const { holdings, events, gasCoin, sender } = stage
  const written = [...holdings.objects].filter(([id, one]) => before.objects.get(id) !== one).length
  const gas = {
    computationCost: COMPUTATION_COST,
    storageCost: STORAGE_COST * BigInt(written + (gasCoin ? 1 : 0)),
    storageRebate: STORAGE_REBATE * BigInt(stage.countTaken()),
  }
  const cost = gas.computationCost + gas.storageCost - gas.storageRebate
  const left = (gasCoin?.value ?? holdings.getFunds(sender, SUI)) - cost
  if (left < 0n || cost > BigInt(data.gasData.budget ?? 0)) throw new Error('insufficient gas')
  if (gasCoin) holdings.put(sender, { ...gasCoin, value: left })
  else holdings.changeFunds(sender, SUI, -cost)
  return { holdings, gas, events }
}

function runCommand(stage: Stage, command: SuiTransactionData['commands'][number]) {
  const { SplitCoins, MergeCoins, TransferObjects, MoveCall } = command
  if (SplitCoins) {
    const coin = stage.getThing(SplitCoins.coin)
    return SplitCoins.amounts.map(amount => stage.split(coin, stage.getAmount(amount)))
  }
  if (MergeCoins) {
    const coin = stage.getThing(MergeCoins.destination)
    for (const source of MergeCoins.sources) coin.value += stage.use(source).value
    return []
  }
  if (TransferObjects) {
    const owner = stage.getAddress(TransferObjects.address)
    for (const object of TransferObjects.objects) stage.holdings.put(owner, stage.use(object))
    return []
  }
  const run = moveFunctions[MoveCall?.function ?? '']
  if (!run || !MoveCall) throw new Error('the sandbox does not know this command')
  return run(stage, ...(MoveCall.arguments as Arguments)) ?? []
}

type Arguments = [Argument, Argument, Argument]
export type MoveFunction = (stage: Stage, ...args: Arguments) => Thing[] | undefined
