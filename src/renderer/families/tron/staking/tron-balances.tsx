import { getTronResources, type TronResources } from '#coins/tron/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatInteger } from '#core/display/number-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** How the balance parts, and what can be used without burning TRX. */
export default function TronBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const resources = getTronResources(account)
  if (!resources) return null
  const { energy, bandwidth, unwithdrawnReward } = resources
  const { freeLimit, freeUsed, gainedLimit, gainedUsed } = bandwidth
  const column = (name: string, value: BigNumber | string) => ({
    label: t(`account.${name}`),
    tooltip: t(`account.${name}Tooltip`),
    value,
  })
  const write = (count: BigNumber) =>
    count.gt(0) ? formatInteger(BigInt(count.toFixed(0)), { locale }) : '–'
  return (
    <BalanceColumns
      account={account}
      disableRounding
      columns={[
        column('frozenAssets', sumFrozen(resources)),
        { ...column('claimableRewards', unwithdrawnReward), isOptional: true },
        column('bandwidth', write(freeLimit.plus(gainedLimit).minus(gainedUsed).minus(freeUsed))),
        column('energy', write(energy)),
      ]}
    />
  )
}

function sumFrozen({ frozen, delegatedFrozen, unFrozen }: TronResources): BigNumber {
  const parts = [
    ...[frozen, delegatedFrozen].flatMap(({ bandwidth, energy }) => [bandwidth, energy]),
    ...(unFrozen.bandwidth ?? []),
    ...(unFrozen.energy ?? []),
  ]
  return BigNumber.sum(0, ...parts.map(part => part?.amount ?? 0))
}
