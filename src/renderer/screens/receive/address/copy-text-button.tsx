import { useCopy } from '#core/browser/use-copy.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { UiButton } from '#design/older/kit/elements/ui-button.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'

const CONFIRMATION_TIME = 1200

/** Says for a moment that it has copied the text. */
export function CopyTextButton({ text }: { text: string }) {
  const { t } = useTranslation()
  const { isCopied, copy } = useCopy(text, CONFIRMATION_TIME)
  return (
    <UiButton
      variant="shade"
      iconPosition="left"
      Icon={isCopied ? uiIcons.CheckAloneMedium : uiIcons.CopyMedium}
      data-testid="copy-wrapper"
      onClick={copy}
    >
      {t(isCopied ? 'common.copied' : 'common.copy')}
    </UiButton>
  )
}
