import type { ReactNode } from 'react'
import {
  getAccountCurrency,
  getAccountUnit,
  getMainAccount,
  getPayingCurrency,
} from '#core/accounts/account-parts.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { OtherDisplayLocale, useDisplayLocale } from '#design/host/host.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { TransactionConfirmField } from '#design/older/steps/confirm-transaction.tsx'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { RecipientContact } from './recipient-contact.tsx'

type Field = DeviceTransactionField
type FieldComponents = NonNullable<
  NonNullable<FamilyUiModule['transactionConfirmFields']>['fieldComponents']
>
type FieldProps = Parameters<FieldComponents[string]>[0]

/** Amounts stand in the unit in which devices show them, not in the user's: they are compared. */
const defaultComponents: FieldComponents = {
  text: ({ field }) => <TextField field={field as Field & { type: 'text' }} />,
  address: ({ field }) => (
    <AddressField label={field.label} address={(field as Field & { type: 'address' }).address} />
  ),
  amount: ({ field, account, status }) => (
    <Row label={field.label}>
      <FormattedAmount
        val={status.amount}
        unit={getAccountUnit(account)}
        showCode
        disableRounding
        ff="Inter|Medium"
        fontSize={3}
      />
    </Row>
  ),
  fees: ({ field, account, parentAccount, status }) => (
    <Row label={field.label}>
      <FormattedAmount
        val={status.estimatedFees}
        unit={getPayingCurrency(getMainAccount(account, parentAccount), status).units[0]}
        showCode
        disableRounding
        ff="Inter|Medium"
        fontSize={3}
      />
    </Row>
  ),
}

function TextField({ field }: { field: Field & { type: 'text' } }) {
  const { t } = useTranslation()
  const { label, value, valueI18nKey } = field
  if (valueI18nKey) return <Row label={label}>{t(valueI18nKey)}</Row>
  // Such as a validator, which is compared letter by letter.
  if (value && /^\S{26,}$/.test(value)) return <AddressField label={label} address={value} />
  return <Row label={label}>{value}</Row>
}

export const AddressField = ({ label, address }: { label: string; address: string }) => (
  <Block label={label}>
    <WholeAddress address={address} />
  </Block>
)

const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <TransactionConfirmField label={label}>
    <span className="max-w-7/10 body-3 wrap-anywhere text-end text-base select-text">
      {children}
    </span>
  </TransactionConfirmField>
)

/** What matters most has a line of its own. */
const Block = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="mb-16 text-center">
    <p className="mb-4 body-3 text-muted">{label}</p>
    {children}
  </div>
)

/** Shown in discreet mode too: nobody can agree to what they do not see. */
function PaidAmount({ account, status }: Pick<FieldProps, 'account' | 'status'>) {
  const locale = useDisplayLocale()
  return (
    <p
      data-testid="reviewed-amount"
      className="mb-16 text-center heading-2-semi-bold wrap-anywhere text-base select-text"
    >
      {formatCurrencyUnit(getAccountUnit(account), status.amount, {
        locale,
        showCode: true,
        disableRounding: true,
      })}
    </p>
  )
}

type Props = Omit<FieldProps, 'field'> & {
  fields: Field[]
  /** Of the family. They go before those that every family has. */
  fieldComponents: FieldComponents | undefined
}

const DEVICE_LOCALE = 'en'

/** Whom the transaction pays, and what else the device shows of it, written as there. */
export const TransactionFields = (props: Props) => (
  <OtherDisplayLocale value={DEVICE_LOCALE}>
    <Fields {...props} />
  </OtherDisplayLocale>
)

function Fields({ fields, fieldComponents, ...context }: Props) {
  const { t } = useTranslation()
  const components = { ...defaultComponents, ...fieldComponents }
  const { recipient } = context.transaction
  const isPayment = findRecipientKind(fields, recipient) === 'send'
  const others = fields.filter(
    field =>
      field.label !== 'Address' &&
      !(isPayment && field.type === 'address' && field.address === recipient),
  )
  // Unless the family shows its amount in a way of its own.
  const amount =
    isPayment && !fieldComponents?.amount ? others.find(({ type }) => type === 'amount') : undefined
  // Of a payment of everything, some devices tell no amount.
  const hasLargeAmount = amount || (isPayment && context.transaction.useAllAmount)
  return (
    <>
      {hasLargeAmount && <PaidAmount {...context} />}
      {isPayment && (
        <Block label={t('TransactionConfirm.to')}>
          <WholeAddress address={recipient} data-testid="reviewed-recipient" />
        </Block>
      )}
      {isPayment && (
        <RecipientContact
          recipient={recipient}
          currencyId={getAccountCurrency(context.account).id}
        />
      )}
      {others.map(field => {
        if (field === amount) return null
        const FieldComponent = components[field.type]
        if (!FieldComponent) {
          console.warn(
            `TransactionConfirm field ${field.type} is not implemented! add a generic implementation in components/TransactionConfirm or inside families/*/TransactionConfirmFields`,
          )
          return null
        }
        return <FieldComponent key={`${field.type} ${field.label}`} {...context} field={field} />
      })}
    </>
  )
}

/**
 * Of a stake the device shows who gets it, and not the contract that takes it, or the account's own
 * address. Some transactions go to nobody.
 */
export function findRecipientKind(fields: Field[], recipient: string): 'send' | 'stake' | 'none' {
  // Of a call it shows what is done there.
  if (fields.some(({ label }) => label === 'Contract call')) return 'none'
  const isStake = fields.some(
    field =>
      field.label.startsWith('Validator') ||
      (!!recipient && field.type === 'text' && field.value === recipient),
  )
  if (isStake) return 'stake'
  return recipient ? 'send' : 'none'
}

/** Such as "Delegate"; nothing for a plain payment. */
export function findTransactionType(fields: Field[]): string | undefined {
  const field = fields.find(({ label }) => label === 'Type')
  return field?.type === 'text' && field.value ? field.value : undefined
}
