import type { ReactNode } from 'react'
import { useOpenLink } from '#core/browser/use-links.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ChevronRight, Globe, Note, PenEdit, Trash } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type MenuProps = {
  title: string
  accountName: string
  /** The page of the account's address, if a site has one. */
  explorerUrl?: string | undefined
  onClose(): void
  onShowChangeName(): void
  onShowAdvancedLogs(): void
  onShowRemove(): void
}

export function AccountSettingsMenu(props: MenuProps) {
  const { title, accountName, explorerUrl, onClose } = props
  const { t } = useTranslation()
  const openLink = useOpenLink()
  return (
    <>
      <DialogHeader density="expanded" title={title} onClose={onClose} />
      <DialogBody>
        <MenuRow
          icon={PenEdit}
          label={t('accountDetailSettings.menu.changeName')}
          onClick={props.onShowChangeName}
        >
          <span title={accountName} className="max-w-128 truncate body-2 text-muted">
            {accountName}
          </span>
        </MenuRow>
        <MenuRow
          icon={Note}
          label={t('accountDetailSettings.menu.viewAdvancedLogs')}
          onClick={props.onShowAdvancedLogs}
        />
        {explorerUrl && (
          <MenuRow
            icon={Globe}
            label={t('accountDetailSettings.menu.viewExplorer')}
            onClick={() => openLink(explorerUrl, { sensitive: true })}
          />
        )}
        <MenuRow
          isDanger
          icon={Trash}
          label={t('accountDetailSettings.menu.removeAccount')}
          onClick={props.onShowRemove}
        />
      </DialogBody>
    </>
  )
}

type RowProps = {
  icon: Icon
  label: string
  isDanger?: boolean
  onClick(): void
  /** Stands before the chevron. */
  children?: ReactNode
}

function MenuRow({ icon: Icon, label, isDanger, onClick, children }: RowProps) {
  const color = isDanger ? 'text-error' : 'text-base'
  return (
    <ListItem onClick={onClick} className="-mx-8 w-auto shrink-0">
      <ListItemLeading>
        <Icon size={20} className={color} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle className={color}>{label}</ListItemTitle>
      </ListItemContent>
      <ListItemTrailing>
        {children}
        <ChevronRight size={20} className="text-muted" />
      </ListItemTrailing>
    </ListItem>
  )
}
