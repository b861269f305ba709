import { type ReactNode, useEffect, useEffectEvent, useId, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import { parseCurrencyUri } from '#core/coin-modules/currency-uri.ts'
import { buildFamilyMemoPatch } from '#core/coin-modules/family-memo.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type {
  DomainResolution,
  TransactionCommon,
  TransactionStatus,
} from '#core/model/transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { DomainNotice, hasOwnNotice } from './domain-notice.tsx'
import { asksForOtherAsset, OtherAssetRequested, useAssetName } from './other-asset.ts'
import { type PaymentRequest, RecipientAddressInput } from './recipient-address-input.tsx'
import { useTypedDomain } from './use-typed-domain.ts'

const UnknownPaymentRequest = defineError('UnknownPaymentRequest')
const NoAddressChecksum = defineError('NoAddressChecksum')
const WrongAddressChecksum = defineError('WrongAddressChecksum')

export type RecipientFieldProps = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  onChangeTransaction(transaction: TransactionCommon): void
  label?: ReactNode
  autoFocus?: boolean | undefined
  withQrCode?: boolean | undefined
  /** A recipient from elsewhere. It is taken over once; then `resetInitValue` is called. */
  initValue?: string | undefined
  resetInitValue?: (() => void) | undefined
}

/** Takes an address or, where the network has them, a name. The transaction follows the text. */
export function RecipientField(props: RecipientFieldProps) {
  const { account, parentAccount, transaction, status, onChangeTransaction } = props
  const { label, autoFocus, withQrCode = true, initValue, resetInitValue } = props
  const { t } = useTranslation()
  const id = useId()
  const bridge = useAccountBridge(account, parentAccount)
  const { currency } = getMainAccount(account, parentAccount)
  const [text, setText] = useState(() => textOf(transaction))
  const domain = useTypedDomain(text, currency)
  const [refused, setRefused] = useState<PaymentRequest>()
  const requestedAsset = useAssetName(refused ?? {})

  const takeOver = useEffectEvent((value: string) => {
    setText(value)
    resetInitValue?.()
  })
  useEffect(() => {
    if (initValue) takeOver(initValue)
  }, [initValue])

  const { resolution } = domain
  const recipient = resolution?.type === 'forward' ? resolution.address : text
  const agree = useEffectEvent((transaction: TransactionCommon, domain?: DomainResolution) => {
    if (transaction.recipient === recipient && isSame(transaction.recipientDomain, domain)) return
    onChangeTransaction(
      bridge.updateTransaction(transaction, { recipient, recipientDomain: domain }),
    )
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new text counts too
  useEffect(() => agree(transaction, resolution), [recipient, transaction, resolution])

  function change(address: string, request?: PaymentRequest) {
    const isOther = !!request && asksForOtherAsset(request, account)
    setRefused(isOther ? request : undefined)
    setText(isOther ? '' : address)
    if (isOther) return
    if (!request || (request.currency && request.currency.id !== currency.id)) return
    const { amount, memo } = request
    // Another recipient's memo would credit a stranger.
    const hasOldMemo = text !== '' && text !== address
    const { family } = transaction
    onChangeTransaction(
      bridge.updateTransaction(transaction, {
        // A request in coins says nothing about tokens.
        ...(amount && account.type === 'Account' && { amount, useAllAmount: false }),
        ...((memo || hasOldMemo) && buildFamilyMemoPatch(family, memo, undefined, transaction)),
      }),
    )
  }

  const isUnknownRequest = parseCurrencyUri(text).isUnknownRequest
  const showsProblem = text !== '' && !hasOwnNotice(domain)

  function findError(): Error | undefined {
    if (refused) return new OtherAssetRequested(undefined, { asset: requestedAsset })
    if (isUnknownRequest) return new UnknownPaymentRequest()
    if (!showsProblem) return undefined
    const { recipient: error } = status.errors
    const problem = findCoinModuleOf(currency)?.findChecksumProblem?.(recipient)
    if (!problem || !isErrorNamed(error, 'InvalidAddress')) return error
    return problem === 'no_checksum' ? new NoAddressChecksum() : new WrongAddressChecksum()
  }

  return (
    <Box flow={1}>
      <Label htmlFor={id}>{label ?? t('send.steps.recipient.label')}</Label>
      <RecipientAddressInput
        id={id}
        autoFocus={autoFocus}
        withQrCode={withQrCode}
        placeholder={t(`recipientField.placeholder${domain.isOffered ? 'Ens' : ''}`)}
        data-testid="send-recipient-input"
        value={text}
        onChange={change}
        error={findError()}
        warning={showsProblem ? status.warnings.recipient : undefined}
      />
      <DomainNotice {...domain} />
    </Box>
  )
}

function textOf({ recipient, recipientDomain }: TransactionCommon): string {
  return recipientDomain?.type === 'forward' ? recipientDomain.domain : recipient
}

function isSame(one?: DomainResolution, other?: DomainResolution): boolean {
  return one?.domain === other?.domain && one?.address === other?.address
}
