import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { Eye, EyeOff } from '#design/norva/icons/icon-set.tsx'
import { InputField, type InputFieldProps } from '#design/older/form/input-field.tsx'

type Props = Omit<InputFieldProps, 'value' | 'onChange' | 'type' | 'renderRight'> & {
  value?: string
  onChange?(password: string): void
}

export function PasswordInput({ value = '', onChange, ...field }: Props) {
  const { t } = useTranslation()
  const [isShown, setShown] = useState(false)
  return (
    <InputField
      {...field}
      data-is-password
      type={isShown ? 'text' : 'password'}
      value={value}
      onChange={event => onChange?.(event.target.value)}
      renderRight={
        <InteractiveIcon
          icon={isShown ? EyeOff : Eye}
          iconType="stroked"
          size={16}
          className="-m-4 p-4"
          aria-label={t(isShown ? 'password.hide' : 'password.show')}
          onClick={() => setShown(!isShown)}
        />
      }
    />
  )
}
