import { getMainAccount, listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  /** What is to be received, where it is no account yet. */
  token?: TokenCurrency | undefined
}

/** Payments in an asset that the account does not accept fail. */
export default function UnacceptedAsset({ account, parentAccount, ...props }: Props) {
  const { t } = useTranslation()
  const open = useOpen()
  const mainAccount = getMainAccount(account, parentAccount)
  const token = account.type === 'TokenAccount' ? account.token : props.token
  const isAccepted = listTokenAccounts(mainAccount).some(one => one.token.id === token?.id)
  if (!token || isAccepted) return null
  const asset = { code: token.tokenIdentifier ?? token.ticker, issuer: token.contractAddress }
  return (
    <Alert
      type="warning"
      learnMoreLabel={t('stellar.addAsset.title')}
      learnMoreIsInternal
      onLearnMore={open('MODAL_STELLAR_ADD_ASSET', { account: mainAccount, asset })}
    >
      {t('stellar.receive.unaccepted', { asset: token.ticker })}
    </Alert>
  )
}
