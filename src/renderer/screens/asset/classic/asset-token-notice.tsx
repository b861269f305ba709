import { getAccountCurrency, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { getDefaultExplorerView, getTokenExplorerUrl } from '#core/currencies/explorer-views.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { ExternalLink, Information } from '#design/norva/icons/icon-set.tsx'
import { ParentCryptoCurrencyIcon } from '#design/wallet/currency/parent-crypto-currency-icon.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'

type Props = { account: AccountLike; parentAccount: Account | undefined }

/** Names the asset; of a token also the contract, by which it can be told from its imitations. */
export function AssetTokenNotice({ account, parentAccount }: Props) {
  const { t } = useTranslation()
  const currency = getAccountCurrency(account)
  return (
    <header className="flex items-center gap-12">
      <ParentCryptoCurrencyIcon bigger currency={currency} />
      <div className="flex min-w-0 flex-col gap-2">
        {hasTokenAccountType(account) && parentAccount && (
          <Contract token={account.token} parentAccount={parentAccount} />
        )}
        <h1 className="heading-3-semi-bold text-base">{currency.name}</h1>
      </div>
      <p className="ms-auto flex items-center gap-4 body-3 text-muted">
        <Information size={16} />
        {t('asset.notice', { currency: currency.name })}
      </p>
    </header>
  )
}

type ContractProps = { token: TokenCurrency; parentAccount: Account }

function Contract({ token, parentAccount }: ContractProps) {
  const { t } = useTranslation()
  const url = getTokenExplorerUrl(
    getDefaultExplorerView(parentAccount.currency),
    token.contractAddress,
    parentAccount.freshAddress,
  )
  if (!url) return null
  return (
    <span className="flex items-center gap-8 body-3 text-muted">
      {t('account.contractAddress')}
      <span title={token.contractAddress}>{shortAddress(token.contractAddress)}</span>
      <Link appearance="accent" underline={false} icon={ExternalLink} onClick={() => openURL(url)}>
        {t('account.openInExplorer')}
      </Link>
    </span>
  )
}
