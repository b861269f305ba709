import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { DropDownItem } from '#design/older/dropdown/drop-down-item.tsx'
import { DropDownSelector } from '#design/older/dropdown/drop-down-selector.tsx'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { useAccountsOrderRefresh } from '#renderer/shell/store/accounts/account-order.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { orderAccountsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

const orders = ['balance|desc', 'balance|asc', 'name|asc', 'name|desc'] as const
const items = orders.map(key => ({ key }))

export function AccountsSortSelector() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const refreshOrder = useAccountsOrderRefresh()
  const orderAccounts = useAppSelector(orderAccountsSelector)
  return (
    <DropDownSelector
      buttonId="accounts-order"
      controlled
      items={items}
      value={items.find(({ key }) => key === orderAccounts)}
      renderItem={({ item, isActive }) => (
        <DropDownItem isActive={isActive}>{t(`accounts.order.${item.key}`)}</DropDownItem>
      )}
      onChange={({ key }) => {
        dispatch(updateSettings({ orderAccounts: key }))
        refreshOrder()
      }}
    >
      {({ isOpen, value }) =>
        value && (
          <Box horizontal alignItems="center" gap={4}>
            <Track onUpdate event="ChangeSort" orderAccounts={orderAccounts} />
            <Text fontSize={3} color="neutral.c70" style={{ whiteSpace: 'nowrap' }}>
              {t('common.sortBy')}
            </Text>
            <Text fontSize={3} ff="Inter|SemiBold" style={{ whiteSpace: 'nowrap' }}>
              {t(`accounts.order.${value.key}`)}
            </Text>
            {isOpen ? <StrokeIcons.ChevronUp size="S" /> : <StrokeIcons.ChevronDown size="S" />}
          </Box>
        )
      }
    </DropDownSelector>
  )
}
