import { canStakeAleo } from '#coins/aleo/config.ts'
import { AleoForeignWithdrawal } from '#coins/aleo/errors.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { DelegationTables } from '#renderer/screens/staking/positions/delegation-tables.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { useAleoValidators } from './use-aleo-validators.ts'
import { useUnbondingEnd } from './use-unbonding-end.ts'

/** What is bonded, and what is on its way back. */
export function StakingSection({ account }: { account: Account }) {
  const { delegations = [], unbondings = [] } = account.stakingResources ?? {}
  const [first] = [...delegations, ...unbondings]
  if (!first) return null
  const { withdrawalAddress: address } = first
  return (
    <>
      {address && (
        <ErrorBanner warning mb={0} error={new AleoForeignWithdrawal(undefined, { address })} />
      )}
      <Stakes account={account} isOffered={canStakeAleo(account.currency.id) && !address} />
    </>
  )
}

function Stakes({ account, isOffered }: { account: Account; isOffered: boolean }) {
  const { t } = useTranslation()
  const open = useOpen()
  const writePercent = usePercentWriter()
  const { nameOf, iconOf, find } = useAleoValidators(account)
  useUnbondingEnd(account)
  return (
    <DelegationTables
      account={account}
      nameOf={address => (address ? nameOf(address) : t('aleo.stake.unbonded'))}
      iconOf={iconOf}
      describeStatus={status =>
        t(status === 'inactive' ? 'aleo.stake.earnsNothing' : `staking.status.${status}`)
      }
      // The chain adds them to the stake by itself, so that there are never any to claim.
      drawRewards={({ validatorAddress, status }) => {
        const { apy = 0 } = find(validatorAddress) ?? {}
        const isEarning = apy > 0 && status !== 'inactive'
        return isEarning ? `${t('delegation.yield')} ${writePercent(100 * apy, 0)}` : '-'
      }}
      listActions={() =>
        isOffered
          ? [
              {
                key: 'MODAL_ALEO_UNBOND',
                label: t('aleo.stake.unbond'),
                onClick: open('MODAL_ALEO_UNBOND', { account }),
              },
            ]
          : []
      }
      listUnbondingActions={({ status }) =>
        isOffered
          ? [
              {
                key: 'MODAL_ALEO_CLAIM_UNBOND',
                label: t('aleo.stake.claim'),
                disabled: status !== 'withdrawable',
                onClick: open('MODAL_ALEO_CLAIM_UNBOND', { account }),
              },
            ]
          : []
      }
    >
      {isOffered && (
        <StakeMoreButton
          account={account}
          onClick={open('MODAL_ALEO_BOND_PUBLIC', { account, source: 'Account Page' })}
          label={t('aleo.stake.more')}
        />
      )}
    </DelegationTables>
  )
}
