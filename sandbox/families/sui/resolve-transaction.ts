import { GrpcTypes } from '@mysten/sui/grpc'
import { normalizeStructTag } from '@mysten/sui/utils'
import { SUI } from './holdings.ts'
import type { SuiChain } from './sui-chain.ts'

const USUAL_BUDGET = 5_000_000n
const { Input_InputKind: InputKind, Argument_ArgumentKind: ArgumentKind } = GrpcTypes

/** Fills in what the wallet left open: versions of objects, and who pays the gas. */
export function resolveTransaction(transaction: GrpcTypes.Transaction, chain: SuiChain) {
  const { data } = transaction.kind ?? {}
  if (data?.oneofKind !== 'programmableTransaction') throw new Error('unsupported transaction')
  const { inputs, commands } = data.programmableTransaction
  const holdings = chain.getHoldings()
  const sender = transaction.sender ?? ''

  for (const input of inputs) {
    if (input.kind || !input.objectId) continue
    const found = holdings.objects.get(input.objectId)
    if (!found) throw new Error(`object ${input.objectId} is not there`)
    const { version, digest } = found
    Object.assign(input, { kind: InputKind.IMMUTABLE_OR_OWNED, version, digest })
  }

  const budget = transaction.gasPayment?.budget ?? USUAL_BUDGET
  const withdrawn = inputs
    .filter(({ fundsWithdrawal: one }) => one && normalizeStructTag(one.coinType ?? '') === SUI)
    .reduce((sum, { fundsWithdrawal }) => sum + (fundsWithdrawal?.amount ?? 0n), 0n)
  const usesGasCoin = commands.some(
    ({ command }) =>
      command.oneofKind === 'splitCoins' && command.splitCoins.coin?.kind === ArgumentKind.GAS,
  )
  const paysFromFunds = !usesGasCoin && holdings.getFunds(sender, SUI) >= budget + withdrawn
  const coins = holdings.list(sender, SUI)
  if (!paysFromFunds && coins.reduce((sum, { value }) => sum + value, 0n) < budget) {
    throw new Error('the balance of the gas is too low for its budget')
  }
  const objects = (paysFromFunds ? [] : coins).map(({ id, version, digest }) => ({
    objectId: id,
    version,
    digest,
  }))
  return {
    transaction: { ...transaction, gasPayment: { objects, owner: sender, price: 750n, budget } },
    effects: { status: { success: true }, epoch: chain.getEpoch() },
  }
}
