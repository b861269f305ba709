import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { Information } from '#design/norva/icons/icon-set.tsx'
import type { AddressLabelErrorName } from '#packages/contacts/entity-contact/contact-errors.ts'
import { MAX_NAME_LENGTH } from '#packages/contacts/entity-contact/name-rules.ts'
import type { AddressLabelState } from '#packages/contacts/flow-contacts/address-flow.ts'

const errorKeys: Record<AddressLabelErrorName, string> = {
  InvalidContactAddressLabelError: 'contacts.addAddressName.invalidLabel',
  DuplicateContactAddressLabelError: 'contacts.addAddressName.duplicateLabel',
  ContactAddressLabelTooLongError: 'contacts.addAddressName.tooLongLabel',
}

type AddressLabelInputProps = {
  addressLabel: AddressLabelState
  /** For where no banner tells what the name is for. */
  hasTooltip?: boolean
  autoFocus?: boolean
  onAddressLabelChange(label: string): void
}

export function AddressLabelInput({
  addressLabel: { value, status, validationError },
  hasTooltip = false,
  autoFocus = false,
  onAddressLabelChange,
}: AddressLabelInputProps) {
  const { t } = useTranslation()
  return (
    <TextInput
      autoFocus={autoFocus}
      data-testid="contacts-address-label-input"
      label={t('contacts.addAddressName.inputLabel')}
      value={value}
      maxLength={MAX_NAME_LENGTH}
      maxCount={MAX_NAME_LENGTH}
      hideClearButton
      autoComplete="off"
      spellCheck={false}
      helperText={validationError ? t(errorKeys[validationError]) : undefined}
      status={status === 'invalid' ? 'error' : undefined}
      suffix={hasTooltip && <NamingDisclaimerTooltip />}
      onChange={({ target }) => onAddressLabelChange(target.value)}
    />
  )
}

export function NamingDisclaimerTooltip() {
  const { t } = useTranslation()
  return (
    <KitTooltip>
      <KitTooltipTrigger>
        <InteractiveIcon
          icon={Information}
          size={20}
          aria-label={t('contacts.addAddressName.namingDisclaimerAccessibilityLabel')}
        />
      </KitTooltipTrigger>
      <KitTooltipContent className="text-center">
        {t('contacts.addAddressName.namingDisclaimer')}
      </KitTooltipContent>
    </KitTooltip>
  )
}
