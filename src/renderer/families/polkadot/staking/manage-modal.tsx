import {
  controllerIsOtherAccount,
  getResources,
  hasActiveBond,
  mayNominate,
  mayWithdraw,
  type PolkadotAccount,
} from '#coins/polkadot/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ArrowDown, Lock, Refresh, UserCheck, VaultOpen } from '#design/norva/icons/icon-set.tsx'
import { ChoiceDialog } from '#renderer/screens/staking/dialog/choice-dialog.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import { findObstacle } from '../find-obstacle.ts'
import type { PolkadotParams } from '../modals.ts'

/** All that can be done with what is bonded, or could be. */
export default function PolkadotManageModal({ source, ...opened }: PolkadotParams) {
  const { t } = useTranslation()
  const open = useOpen()
  // What the user waits for may be confirmed meanwhile.
  const account: PolkadotAccount = useStoredAccount(opened.account)
  const data = { account, source }
  const obstacle = findObstacle(account)

  const ways: Record<Way, () => void> = {
    bond: open('MODAL_POLKADOT_BOND', data),
    nominate: open('MODAL_POLKADOT_NOMINATE', data),
    unbond: open('MODAL_POLKADOT_UNBOND', data),
    rebond: open('MODAL_POLKADOT_REBOND', data),
    withdrawUnbonded: open('MODAL_POLKADOT_SIMPLE_OPERATION', {
      ...data,
      mode: 'withdrawUnbonded',
    }),
    setController: open('MODAL_POLKADOT_SIMPLE_OPERATION', { ...data, mode: 'setController' }),
  }
  return (
    <ChoiceDialog
      name="MODAL_POLKADOT_MANAGE"
      title={t('polkadot.manage.title')}
      obstacle={obstacle && t(`polkadot.nomination.${obstacle}`)}
      choices={steps
        .filter(({ isOffered }) => isOffered?.(account) ?? true)
        .map(({ way, icon, isPossible }) => ({
          icon,
          title: t(`polkadot.manage.${way}.title`),
          description: t(`polkadot.manage.${way}.description`),
          isDisabled: (!!obstacle && way !== 'setController') || !isPossible(account),
          testId: `polkadot-${way}-button`,
          onChoose: ways[way],
        }))}
    />
  )
}

type Way = 'bond' | 'nominate' | 'unbond' | 'rebond' | 'withdrawUnbonded' | 'setController'
type Step = {
  way: Way
  icon: Icon
  isPossible(account: PolkadotAccount): boolean
  /** For what most people never need. */
  isOffered?(account: PolkadotAccount): boolean
}

const steps: Step[] = [
  { way: 'bond', icon: Lock, isPossible: ({ spendableBalance }) => spendableBalance.gt(0) },
  { way: 'nominate', icon: UserCheck, isPossible: account => mayNominate(account, 1) },
  { way: 'unbond', icon: VaultOpen, isPossible: hasActiveBond },
  {
    way: 'rebond',
    icon: Refresh,
    isPossible: account => !!getResources(account)?.unlockingBalance.gt(0),
  },
  { way: 'withdrawUnbonded', icon: ArrowDown, isPossible: mayWithdraw },
  {
    way: 'setController',
    icon: UserCheck,
    isPossible: controllerIsOtherAccount,
    isOffered: controllerIsOtherAccount,
  },
]
