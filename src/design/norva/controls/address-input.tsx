import type { MouseEventHandler } from 'react'
import { useKitText } from '../foundations/kit-text.ts'
import { QrCode } from '../icons/icon-set.tsx'
import { InteractiveIcon } from './interactive-icon.tsx'
import { TextInput, type TextInputProps } from './text-input.tsx'

export type AddressInputProps = Omit<TextInputProps, 'prefix'> & {
  prefix?: string
  onQrCodeClick?: MouseEventHandler<HTMLButtonElement>
}

export function AddressInput({
  prefix = 'To:',
  suffix,
  onQrCodeClick,
  ...attributes
}: AddressInputProps) {
  const t = useKitText()
  return (
    <TextInput
      prefix={
        prefix && (
          <span aria-hidden="true" className="whitespace-nowrap">
            {prefix}
          </span>
        )
      }
      suffix={
        suffix ??
        (onQrCodeClick && (
          <InteractiveIcon
            iconType="filled"
            icon={QrCode}
            size={20}
            aria-label={t('components.addressInput.qrCodeAriaLabel')}
            onClick={onQrCodeClick}
          />
        ))
      }
      {...attributes}
    />
  )
}
