import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { Tag } from '#design/norva/media/tag.tsx'

const presets = [
  { id: 'evm', label: 'EVM', families: ['evm'] },
  { id: 'evm-bitcoin', label: 'EVM and Bitcoin', families: ['evm', 'bitcoin'] },
  { id: 'many', label: 'Many', families: ['evm', 'bitcoin', 'solana', 'xrp', 'tron'] },
]

type Props = {
  families: readonly string[]
  disabled: boolean
  onChoose(families: string[]): void
  /** Gets what was typed. */
  onApply(text: string): void
}

export function ContactsFamiliesCard({ families, disabled, onChoose, onApply }: Props) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const isCurrent = (preset: string[]) =>
    preset.length === families.length && preset.every(family => families.includes(family))
  const label = t('settings.developer.contactsDevTool.eligibleAddressFamilies')
  return (
    <div
      className={`flex flex-col gap-12 rounded-md border border-muted p-12 ${disabled ? 'opacity-50' : ''}`}
    >
      <span className="flex flex-wrap items-center gap-8">
        {label}
        {families.map(family => (
          <Tag key={family} size="sm" appearance="gray" label={family} />
        ))}
      </span>
      <div className="flex flex-wrap gap-8">
        {presets.map(({ id, label, families }) => (
          <ActionButton
            key={id}
            size="sm"
            appearance={isCurrent(families) ? 'accent' : 'base'}
            disabled={disabled}
            onClick={() => onChoose(families)}
          >
            {label}
          </ActionButton>
        ))}
      </div>
      {t('settings.developer.contactsDevTool.customFamiliesHint')}
      <div className="flex items-center gap-8">
        <TextInput
          aria-label={label}
          placeholder={t('settings.developer.contactsDevTool.customFamiliesPlaceholder')}
          disabled={disabled}
          value={text}
          onChange={event => setText(event.target.value)}
        />
        <ActionButton
          size="sm"
          disabled={disabled || text.trim() === ''}
          onClick={() => onApply(text)}
        >
          {t('settings.developer.contactsDevTool.apply')}
        </ActionButton>
      </div>
    </div>
  )
}
