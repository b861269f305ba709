import { type ComponentType, type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { FakeLink } from '#design/older/text-pieces/links.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { SelectableAccountRow } from './selectable-account-row.tsx'

export type SelectableAccountListProps = {
  accounts: Account[]
  /** Absent when all are chosen and stay so. */
  checkedIds?: string[] | undefined
  /** By account id: what the user has typed so far. */
  editedNames?: Record<string, string> | undefined
  setAccountName?: ((account: Account, name: string) => void) | undefined
  onToggleAccount?: ((account: Account) => void) | undefined
  onSelectAll?: ((accounts: Account[]) => void) | undefined
  onUnselectAll?: ((accounts: Account[]) => void) | undefined
  title?: string | undefined
  emptyText?: ReactNode
  autoFocusFirstInput?: boolean | undefined
  collapsible?: boolean | undefined
  hideAmount?: boolean | undefined
  supportLink?: { id: string; url: string } | undefined
  /** In place of the link that selects all. */
  ToggleAllComponent?: ComponentType | undefined
}

/** Accounts to choose from, and to name. */
export function SelectableAccountList(props: SelectableAccountListProps) {
  const { accounts, checkedIds, editedNames = {}, onToggleAccount, emptyText } = props
  const [isCollapsed, setCollapsed] = useState(props.collapsible ?? false)
  return (
    <Box gap={12}>
      <ListHeader
        {...props}
        isCollapsed={isCollapsed}
        onCollapse={() => setCollapsed(!isCollapsed)}
      />
      {!isCollapsed && (
        <Box id="accounts-list-selectable" gap={8}>
          {accounts.map((account, index) => (
            <SelectableAccountRow
              key={account.id}
              account={account}
              editedName={editedNames[account.id]}
              isChecked={!checkedIds || checkedIds.includes(account.id)}
              isDisabled={!onToggleAccount || !checkedIds}
              autoFocusInput={index === 0 && props.autoFocusFirstInput}
              hideAmount={props.hideAmount}
              onToggle={onToggleAccount}
              onEditName={props.setAccountName}
            />
          ))}
          {accounts.length === 0 && emptyText}
        </Box>
      )}
    </Box>
  )
}

type HeaderProps = SelectableAccountListProps & { isCollapsed: boolean; onCollapse(): void }

function ListHeader(props: HeaderProps) {
  const { accounts, title, supportLink, ToggleAllComponent, collapsible } = props
  const { t } = useTranslation()
  const hasToggle = Boolean(props.onSelectAll && props.onUnselectAll) && accounts.length > 1
  if (!title && !hasToggle) return null
  const Chevron = props.isCollapsed ? StrokeIcons.ChevronRight : StrokeIcons.ChevronDown
  return (
    <Box horizontal alignItems="center" gap={12}>
      {title && (
        <Text
          as={collapsible ? 'button' : 'span'}
          {...(collapsible && { 'aria-expanded': !props.isCollapsed, onClick: props.onCollapse })}
          ff="Inter|Bold"
          fontSize={2}
          color="neutral.c100"
          textTransform="uppercase"
        >
          {title} {collapsible && <Chevron size="XS" style={{ display: 'inline' }} />}
        </Text>
      )}
      {supportLink && (
        <LabelWithExternalIcon
          label={t([`addAccounts.supportLinks.${supportLink.id}`, 'common.learnMore'])}
          onClick={() => openURL(supportLink.url)}
        />
      )}
      <Box ml="auto">
        {ToggleAllComponent ? <ToggleAllComponent /> : hasToggle && <ToggleAllLink {...props} />}
      </Box>
    </Box>
  )
}

function ToggleAllLink(props: SelectableAccountListProps) {
  const { accounts, checkedIds, onSelectAll, onUnselectAll } = props
  const { t } = useTranslation()
  const areAllSelected = !checkedIds || accounts.every(({ id }) => checkedIds.includes(id))
  const [text, toggle] = areAllSelected
    ? ['addAccounts.unselectAll', onUnselectAll]
    : ['addAccounts.selectAll', onSelectAll]
  return (
    <FakeLink ff="Inter" fontSize={3} onClick={() => toggle?.(accounts)}>
      {t(text as string, { count: accounts.length })}
    </FakeLink>
  )
}
