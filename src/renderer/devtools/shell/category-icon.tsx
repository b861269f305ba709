import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Settings, Share, TalisoDevices, Wallet } from '#design/norva/icons/icon-set.tsx'
import type { Category } from '#renderer/dev/tool.ts'

const icons: Record<Category, Icon> = {
  Configuration: Settings,
  Accounts: Wallet,
  Device: TalisoDevices,
  Services: Share,
}

export function CategoryIcon({ category }: { category: Category }) {
  const Icon = icons[category]
  return <Icon size={20} className="shrink-0" />
}
