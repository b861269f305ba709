import { useId } from 'react'
import { listAcceptedTokens } from '#core/accounts/account-parts.ts'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { TokenSelector } from '#renderer/screens/receive/account/token-selector.tsx'
import { showToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type AssetFieldProps = {
  account: Account
  label: string
  placeholder?: string | undefined
  /** As the transaction names it. */
  chosen: Partial<Pick<TokenCurrency, 'contractAddress' | 'tokenIdentifier'>>
  onChoose(token: TokenCurrency): void
  /** Tells apart those that share a name. */
  describe?(token: TokenCurrency): string
  /** For networks with tokens that need no consent. */
  isOffered?(token: TokenCurrency): boolean
  error?: Error | undefined
}

/** Which asset the account will accept from now on. Those that it has already cannot be chosen. */
export function AssetField(props: AssetFieldProps) {
  const { account, label, placeholder, chosen, onChoose, describe, isOffered, error } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const id = useId()
  const { currency } = account
  const held = new Set(listAcceptedTokens(account).map(({ id }) => id))
  const { contractAddress = '', tokenIdentifier } = chosen
  const { currentData } = calApi.useFindTokenByAddressInCurrencyQuery(
    {
      contract_address: contractAddress,
      network: currency.id,
      ...(tokenIdentifier && { token_identifier: tokenIdentifier }),
    },
    { skip: !contractAddress },
  )
  return (
    <Box gap={4}>
      <Label htmlFor={id}>{label}</Label>
      <TokenSelector
        inputId={id}
        network={currency}
        value={(contractAddress && currentData) || undefined}
        placeholder={placeholder}
        describe={describe}
        disabledTooltipText={t('staking.asset.accepted')}
        isOptionDisabled={token => held.has(token.id) || isOffered?.(token) === false}
        onChange={token => {
          if (!token) return
          // It may have been hidden before.
          dispatch(showToken(token.id))
          onChoose(token)
        }}
      />
      {error && (
        <Text fontSize={3} color="alertRed" role="alert">
          <LocalizedErrorText error={error} />
        </Text>
      )}
    </Box>
  )
}
