import { principalOfKey } from '#coins/internet_computer/address.ts'
import { isOwnedBy } from '#coins/internet_computer/staking/neurons.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { listNeurons } from './neurons-table.tsx'

/** What is staked has left the balance, so it stands beside it. */
export default function NeuronBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type !== 'Account') return null
  const owner = principalOfKey(account.xpub ?? '').toText()
  const neurons = listNeurons(account).filter(neuron => isOwnedBy(owner, neuron))
  if (neurons.length === 0) return null
  const sum = (name: 'stake' | 'maturityE8sEquivalent' | 'stakedMaturityE8sEquivalent') => ({
    label: t(`internetComputer.balances.${name}`),
    tooltip: t(`internetComputer.balances.${name}Tooltip`),
    value: toBigNumber(neurons.reduce((total, neuron) => total + neuron[name], 0n)),
    isOptional: name !== 'stake',
  })
  return (
    <BalanceColumns
      account={account}
      columns={[sum('stake'), sum('maturityE8sEquivalent'), sum('stakedMaturityE8sEquivalent')]}
    />
  )
}
