import { useState } from 'react'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { CopyWithFeedback } from '#design/older/buttons/copy-with-feedback.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { AddressContactResolver } from './address-contact.tsx'
import {
  OpDetailsData,
  OpDetailsHashContainer,
  OpDetailsHoverActions,
  OpDetailsSideButton,
} from './op-details-styles.tsx'

const SHOWN_WHOLE = 3
const SHOWN_FIRST = 2

type ListProps = { lines: string[]; cryptoCurrency?: CryptoOrTokenCurrency; operation: Operation }

/** Some payments go to hundreds of addresses. */
export function OperationAddressList({ lines, cryptoCurrency, operation }: ListProps) {
  const { t } = useTranslation()
  const [isWhole, setWhole] = useState(false)
  const isLong = lines.length > SHOWN_WHOLE
  const shown = isLong && !isWhole ? lines.slice(0, SHOWN_FIRST) : lines
  const family =
    cryptoCurrency?.type === 'CryptoCurrency' ? getCurrencyFamily(cryptoCurrency) : undefined
  return (
    <>
      {shown.map((line, index) => (
        <OperationAddressLine
          // An address may stand in the list twice.
          key={`${line} ${index.toString()}`}
          line={line}
          cryptoCurrencyFamily={family}
          operationType={operation.type}
          currencyId={cryptoCurrency?.id}
        />
      ))}
      {isLong && (
        <OpDetailsSideButton
          type="button"
          aria-expanded={isWhole}
          onClick={() => setWhole(!isWhole)}
        >
          {isWhole
            ? t('operationDetails.showLess')
            : t('operationDetails.showMore', { recipients: lines.length - SHOWN_FIRST })}
        </OpDetailsSideButton>
      )}
    </>
  )
}

type LineProps = {
  line: string
  cryptoCurrencyFamily?: string | undefined
  operationType: OperationType
  currencyId?: string | undefined
}

export function OperationAddressLine(props: LineProps) {
  const { line, cryptoCurrencyFamily, operationType, currencyId } = props
  const { splitAddress } = getFamilyUiModule(cryptoCurrencyFamily)?.operationDetails ?? {}
  const FamilyAddress = splitAddress?.[operationType]
  return (
    <AddressContactResolver address={line} currencyId={currencyId}>
      {hasContact => (
        <OpDetailsData color={hasContact ? 'neutral.c70' : 'neutral.c100'}>
          <OpDetailsHashContainer>
            {FamilyAddress ? (
              <FamilyAddress value={line} />
            ) : (
              <WholeAddress address={line} className="body-2 text-current" />
            )}
          </OpDetailsHashContainer>
          <OpDetailsHoverActions>
            <CopyWithFeedback text={line} />
          </OpDetailsHoverActions>
        </OpDetailsData>
      )}
    </AddressContactResolver>
  )
}
