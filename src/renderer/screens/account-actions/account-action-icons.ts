import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ArrowDown, ArrowUp, Coins, Exchange, Minus, Plus } from '#design/norva/icons/icon-set.tsx'
import type { AccountActionId } from './account-actions.ts'

export const accountActionIcons: Record<AccountActionId, Icon> = {
  receive: ArrowDown,
  send: ArrowUp,
  swap: Exchange,
  buy: Plus,
  sell: Minus,
  earn: Coins,
}
