import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import {
  Airplane,
  Bundle,
  CashMachine,
  Food,
  Heart,
  Home,
  Repeat,
  Ticket,
} from '#design/norva/icons/icon-set.tsx'
import type { CardMerchantCategory } from '#packages/pay/card-api/merchant-categories.ts'
import { themeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Look = { icon: Icon; light: string; dark: string }

const looks: Record<CardMerchantCategory, Look> = {
  SUBSCRIPTIONS: { icon: Repeat, light: '#a65332', dark: '#f2b79c' },
  FOOD: { icon: Food, light: '#4f7f3e', dark: '#aed29d' },
  TRAVEL: { icon: Airplane, light: '#4f7f3e', dark: '#aed29d' },
  ENTERTAINMENT: { icon: Ticket, light: '#a65332', dark: '#f2b79c' },
  HEALTH: { icon: Heart, light: '#75427d', dark: '#d4a7db' },
  ATM: { icon: CashMachine, light: '#75427d', dark: '#d4a7db' },
  UTILITIES: { icon: Home, light: '#a23f4d', dark: '#efa5ab' },
  MISC: { icon: Bundle, light: '#a8502d', dark: '#edae8e' },
}

/** New categories may come at any time. */
export const findCardCategory = (name: string): CardMerchantCategory =>
  Object.hasOwn(looks, name) ? (name as CardMerchantCategory) : 'MISC'

type Props = { category: string; size?: 48 | 40 }

/** What was bought. */
export function CardCategoryIcon({ category, size = 48 }: Props) {
  const { t } = useTranslation()
  const theme = useAppSelector(themeSelector)
  const known = findCardCategory(category)
  const { icon: Icon, ...colors } = looks[known]
  return (
    <span
      className="flex shrink-0 items-center justify-center rounded-full"
      style={{
        width: size,
        height: size,
        background: colors[theme],
        color: theme === 'dark' ? '#000' : '#fff',
      }}
    >
      <Icon size={size === 48 ? 24 : 20} />
      <span className="sr-only">{t(`payTab.cardTransactions.categories.${known}`)}</span>
    </span>
  )
}
