import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { LinkedSection } from '../entries/linked-section.tsx'
import { TokenListDrawer } from '../token-list/token-list-drawer.tsx'

export function Section() {
  const { t } = useTranslation()
  return (
    <LinkedSection title={t('settings.developer.cryptoAssetsList.title')} Panel={TokensPanel} />
  )
}

function TokensPanel({ expanded }: { expanded: boolean }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col items-start gap-12">
      {t('settings.developer.cryptoAssetsList.description')}
      {expanded && (
        <ActionButton
          size="sm"
          appearance="accent"
          onClick={() =>
            setDrawer(
              TokenListDrawer,
              { initialFamily: 'ethereum' },
              { title: t('settings.developer.cryptoAssetsList.title') },
            )
          }
        >
          {t('settings.developer.cryptoAssetsList.openTokenList')}
        </ActionButton>
      )}
    </div>
  )
}
