import type { MouseEvent } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Download, More } from '#design/norva/icons/icon-set.tsx'
import { Separator } from '#design/norva/media/separator.tsx'
import { Button } from '#design/older/buttons/button.tsx'
import { CheckBox } from '#design/older/buttons/check-box.tsx'
import { DropDownItem } from '#design/older/dropdown/drop-down-item.tsx'
import { DropDownSelector } from '#design/older/dropdown/drop-down-selector.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useHideEmptyTokenAccountsSetting } from '#renderer/shell/store/settings/use-settings.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

const items = [
  { key: 'exportOperations' },
  { key: 'separator', disabled: true },
  { key: 'hideEmpty' },
]

export function AccountsOptionsMenu() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const [hidesEmpty, setHidesEmpty] = useHideEmptyTokenAccountsSetting()
  return (
    <DropDownSelector
      buttonId="accounts-options"
      items={items}
      renderItem={({ item }) => rows[item.key]}
      onChange={({ key }) => {
        if (key === 'exportOperations') dispatch(openModal('MODAL_EXPORT_OPERATIONS'))
        if (key === 'hideEmpty') setHidesEmpty(!hidesEmpty)
      }}
    >
      {() => (
        <Tooltip content={t('accounts.optionsMenu.title')}>
          <Button
            small
            outlineGrey
            style={{ width: 34, padding: 0 }}
            aria-label={t('accounts.optionsMenu.title')}
          >
            <More size={16} />
          </Button>
        </Tooltip>
      )}
    </DropDownSelector>
  )
}

const rows: Partial<Record<string, React.ReactNode>> = {
  exportOperations: <ExportRow />,
  separator: <Separator />,
  hideEmpty: <HideEmptyRow />,
}

function ExportRow() {
  const { t } = useTranslation()
  return (
    <DropDownItem gap={8}>
      <Download size={16} />
      {t('accounts.optionsMenu.exportOperations')}
    </DropDownItem>
  )
}

function HideEmptyRow() {
  const { t } = useTranslation()
  const [hidesEmpty, setHidesEmpty] = useHideEmptyTokenAccountsSetting()

  function toggle(event: MouseEvent) {
    // The menu stays open, so that the user sees the mark change.
    event.preventDefault()
    event.stopPropagation()
    setHidesEmpty(!hidesEmpty)
  }
  return (
    <DropDownItem gap={8} bg="transparent" onClick={toggle}>
      <Track
        onUpdate
        event={hidesEmpty ? 'hideEmptyTokenAccountsEnabled' : 'hideEmptyTokenAccountsDisabled'}
      />
      <CheckBox small isChecked={hidesEmpty} onChange={() => setHidesEmpty(!hidesEmpty)} />
      {t('settings.accounts.hideEmptyTokens.title')}
    </DropDownItem>
  )
}
