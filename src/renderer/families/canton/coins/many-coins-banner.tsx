import { countCoins, isJoiningCoins, MANY_COINS, TOO_MANY_COINS } from '#coins/canton/account.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useFrequentSync } from '../use-frequent-sync.ts'

const PAUSE = 3000

type Props = { account: AccountLike; parentAccount?: Account | null }

export function ManyCoinsBanner({ account, parentAccount = null }: Props) {
  const { t } = useTranslation()
  const open = useOpen()
  const count = countCoins(account, parentAccount)
  const main = getMainAccount(account, parentAccount)
  const isJoining = isJoiningCoins(main)
  useFrequentSync(main, isJoining ? PAUSE : null)
  if (count < MANY_COINS) return null
  const texts = 'families.canton.tooManyUtxos'
  if (isJoining) return <Banner title={t('canton.joinCoins.steps.confirmation.success.title')} />
  return (
    <Banner
      appearance="warning"
      title={t(`${texts}.title`)}
      description={t(`${texts}.${count < TOO_MANY_COINS ? 'warning' : 'description'}`)}
      data-testid="canton-many-coins"
      primaryAction={
        <BaseButton
          size="sm"
          onClick={open('MODAL_CANTON_TOO_MANY_UTXOS', { account, parentAccount })}
        >
          {t(`${texts}.consolidate`)}
        </BaseButton>
      }
    />
  )
}
