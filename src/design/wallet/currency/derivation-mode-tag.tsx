import { styled } from 'styled-components'
import { getTagDerivationMode } from '#core/derivation/derivation-modes.ts'
import type { AccountLike } from '#core/model/account.ts'
import { Text } from '../../older/layout/text.tsx'

export type DerivationModeTagProps = {
  account: AccountLike | null | undefined
  margin?: number | string | undefined
}

/** Marks an account that does not have its currency's default kind of address. */
export function DerivationModeTag({ account, margin = '0 8px' }: DerivationModeTagProps) {
  if (account?.type !== 'Account') return null
  const label = getTagDerivationMode(account.currency, account.derivationMode)
  return label && <Tag margin={margin}>{label}</Tag>
}

const Tag = styled(Text).attrs({ ff: 'Inter|SemiBold', color: 'neutral.c70', uppercase: true })`
  display: inline-block;
  box-sizing: content-box;
  flex: 0 0 auto;
  height: 14px;
  padding: 0 4px;
  border: 1px solid currentColor;
  border-radius: 4px;
  font-size: 8px;
  line-height: 14px;
  text-align: center;
`
