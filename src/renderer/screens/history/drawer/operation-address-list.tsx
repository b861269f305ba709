import { useState } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { CopyWithFeedback } from '#design/components/buttons/copy-with-feedback.tsx'
import { SplitAddress } from '#design/components/operations/split-address.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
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
  const family = cryptoCurrency?.type === 'CryptoCurrency' ? cryptoCurrency.family : undefined
  return (
    <>
      {shown.map((line, index) => (
        <OperationAddressLine
          // An address may stand in the list twice.
          key={`${line} ${index.toString()}`}
          line={line}
          cryptoCurrencyFamily={family}
          operationType={operation.type}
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
}

export function OperationAddressLine({ line, cryptoCurrencyFamily, operationType }: LineProps) {
  const { splitAddress } = getFamilyUiModule(cryptoCurrencyFamily)?.operationDetails ?? {}
  const Address = splitAddress?.[operationType] ?? SplitAddress
  return (
    <OpDetailsData>
      <OpDetailsHashContainer>
        <Address value={line} />
      </OpDetailsHashContainer>
      <OpDetailsHoverActions>
        <CopyWithFeedback text={line} />
      </OpDetailsHoverActions>
    </OpDetailsData>
  )
}
