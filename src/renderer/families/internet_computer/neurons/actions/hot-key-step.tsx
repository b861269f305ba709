import { principalOfKey } from '#coins/internet_computer/address.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { Copy } from '#design/norva/icons/icon-set.tsx'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import type { NeuronStepProps } from './find-neuron.ts'

/** Who else may vote with the neuron. */
export function HotKeyStep({ account, transaction, status, patch }: NeuronStepProps) {
  const { t } = useTranslation()
  const { hotKeyToAdd = '' } = transaction
  const { transaction: error } = status.errors
  const isWrong = hotKeyToAdd !== '' && isErrorNamed(error, 'ICPInvalidHotKey')
  const own = account.xpub && principalOfKey(account.xpub).toText()
  const text = (key: string) => t(`internetComputer.manageNeuronFlow.addHotKey.${key}`)
  return (
    <div className="flex flex-col gap-16">
      <p>{text('description')}</p>
      <TextInput
        autoFocus
        spellCheck={false}
        autoComplete="off"
        label={text('hotKey')}
        placeholder="aaaaa-aa"
        data-testid="icp-hot-key-input"
        value={hotKeyToAdd}
        status={isWrong ? 'error' : undefined}
        helperText={isWrong && <LocalizedErrorText error={error} />}
        onChange={({ target }) => patch({ hotKeyToAdd: target.value.trim() })}
      />
      {own && (
        <div className="flex flex-col items-start gap-4">
          <span className="body-3 text-muted">{text('ownPrincipal')}</span>
          <span data-testid="icp-own-principal" className="body-3 wrap-anywhere select-text">
            {own}
          </span>
          <BaseButton
            size="sm"
            appearance="gray"
            icon={Copy}
            onClick={() => void navigator.clipboard.writeText(own)}
          >
            {t('common.copy')}
          </BaseButton>
          <span className="body-3 text-muted">{text('ownPrincipalHint')}</span>
        </div>
      )}
    </div>
  )
}
