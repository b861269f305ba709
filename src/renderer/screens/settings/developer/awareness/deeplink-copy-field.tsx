import { useCopy } from '#core/browser/use-copy.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { Check } from '#design/norva/icons/icon-set.tsx'

export function DeeplinkCopyField({ deeplink }: { deeplink: string }) {
  const { isCopied, copy } = useCopy(deeplink, 1500)
  return (
    <div className="flex items-end gap-8">
      <TextInput readOnly label="Deeplink" value={deeplink} />
      <ActionButton
        size="sm"
        className="shrink-0"
        appearance={isCopied ? 'accent' : 'gray'}
        {...(isCopied && { icon: Check })}
        onClick={copy}
      >
        {isCopied ? 'Copied' : 'Copy deeplink'}
      </ActionButton>
    </div>
  )
}
