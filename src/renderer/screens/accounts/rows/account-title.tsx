import type { AccountLike } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { Ellipsis } from '#design/older/text-pieces/ellipsis.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import { DerivationModeTag } from '#design/wallet/currency/derivation-mode-tag.tsx'

/** Milliseconds before a name shows in full. */
const NAME_TOOLTIP_DELAY = 1200

type Props = {
  /** Stands above the name, with the kind of the account's addresses. */
  title?: string | undefined
  name: string
  account: AccountLike
}

export const AccountTitle = ({ title, name, account }: Props) => (
  <Box>
    {title !== undefined && (
      <Text fontSize={1} ff="Inter|SemiBold" color="neutral.c70" uppercase>
        {title}
        <DerivationModeTag account={account} />
      </Text>
    )}
    <Tooltip content={name} delay={NAME_TOOLTIP_DELAY}>
      <Ellipsis ff="Inter|SemiBold" fontSize={4} color="neutral.c100">
        {name}
      </Ellipsis>
    </Tooltip>
  </Box>
)
