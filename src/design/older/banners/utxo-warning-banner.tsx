import { useTranslation } from '#core/display/use-translation.ts'
import { UiAlert } from '../kit/elements/ui-alert.tsx'
import { UiText } from '../kit/elements/ui-text.ts'

/** For coins that get a new address with every payment. */
export function UtxoWarningBanner() {
  const { t } = useTranslation()
  return (
    <UiAlert
      type="info"
      containerProps={{ padding: 12, borderRadius: 8 }}
      renderContent={() => (
        <UiText variant="paragraphLineHeight" fontWeight="semiBold" fontSize={13}>
          {t('currentAddress.utxoWarning')}
        </UiText>
      )}
    />
  )
}
