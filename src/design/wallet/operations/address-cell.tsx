import { memo } from 'react'
import { styled } from 'styled-components'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { getFamilyUiModule } from '../../host/host.ts'
import { Box } from '../../older/layout/box.tsx'
import { OperationAddress } from './split-address.tsx'

export type AddressCellProps = { currency: CryptoOrTokenCurrency; operation: Operation }

/** With whom an operation was. */
export const AddressCell = memo(({ currency, operation }: AddressCellProps) => {
  const family = currency.type === 'CryptoCurrency' ? getCurrencyFamily(currency) : undefined
  const FamilyCell = getFamilyUiModule(family)?.operationDetails?.addressCell?.[operation.type]
  if (FamilyCell) return <FamilyCell operation={operation} currency={currency} />

  const address = getCounterparty(operation)
  if (!address) return <Box flex="1" />
  return (
    <AddressCellContainer>
      <OperationAddress value={address} />
    </AddressCellContainer>
  )
})

const fromSender = new Set<OperationType>(['IN', 'REVEAL', 'REWARD_PAYOUT'])

const getCounterparty = ({ type, senders, recipients }: Operation) =>
  (fromSender.has(type) ? senders : recipients)[0]

export const AddressCellContainer = styled(Box).attrs(({ px = 4 }) => ({ px }))`
  display: block;
  flex: 1 1 auto;
  width: 150px;
`
