import type { CeloAccount } from '#coins/celo/account.ts'
import {
  getActivatableVotes,
  getRevokableVotes,
  getWithdrawableFunds,
  hasPendingRegistration,
} from '#coins/celo/staking/staking.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import {
  ArrowDown,
  CheckmarkCircle,
  DeleteCircle,
  Lock,
  UserCheck,
  VaultOpen,
} from '#design/norva/icons/icon-set.tsx'
import { ChoiceDialog } from '#renderer/screens/staking/dialog/choice-dialog.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import type { CeloParams } from '../modals.ts'

/** All that can be done with CELO on its way into the lock, to a group, and back. */
export default function CeloManageModal({ source, ...opened }: CeloParams) {
  const { t } = useTranslation()
  const open = useOpen()
  // What the user waits for may be confirmed meanwhile.
  const account = useStoredAccount(opened.account)
  const isWaiting = hasPendingRegistration(account)
  return (
    <ChoiceDialog
      name="MODAL_CELO_MANAGE"
      title={t('celo.manage.title')}
      obstacle={isWaiting ? t('celo.manage.titleWhenPendingRegistration') : undefined}
      choices={steps.map(({ key, modal, icon, isPossible }) => ({
        icon,
        title: t(`celo.${key}.title`),
        description: t(`celo.manage.${key}`),
        isDisabled: isWaiting || !isPossible(account),
        testId: `celo-${key}-button`,
        onChoose: open(modal, { account, source }),
      }))}
    />
  )
}

type Step = {
  key: string
  modal: `MODAL_CELO_${'LOCK' | 'VOTE' | 'ACTIVATE' | 'REVOKE' | 'UNLOCK' | 'WITHDRAW'}`
  icon: Icon
  isPossible(account: CeloAccount): boolean
}

const hasFreeVotes = ({ celoResources }: CeloAccount) =>
  !!celoResources?.nonvotingLockedBalance.gt(0)

/** In the order in which they follow each other. */
const steps: Step[] = [
  {
    key: 'lock',
    modal: 'MODAL_CELO_LOCK',
    icon: Lock,
    isPossible: ({ spendableBalance }) => spendableBalance.gt(0),
  },
  { key: 'vote', modal: 'MODAL_CELO_VOTE', icon: UserCheck, isPossible: hasFreeVotes },
  {
    key: 'activate',
    modal: 'MODAL_CELO_ACTIVATE',
    icon: CheckmarkCircle,
    isPossible: account => getActivatableVotes(account).length > 0,
  },
  {
    key: 'revoke',
    modal: 'MODAL_CELO_REVOKE',
    icon: DeleteCircle,
    isPossible: account => getRevokableVotes(account).length > 0,
  },
  { key: 'unlock', modal: 'MODAL_CELO_UNLOCK', icon: VaultOpen, isPossible: hasFreeVotes },
  {
    key: 'withdraw',
    modal: 'MODAL_CELO_WITHDRAW',
    icon: ArrowDown,
    isPossible: account => getWithdrawableFunds(account).length > 0,
  },
]
