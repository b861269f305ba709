import { CryptoIcon, type CryptoIconSize } from './crypto-icon.tsx'
import { IconStack, type IconStackProps } from './icon-stack.tsx'

type Item = { talisoId: string; ticker: string }

type Props = { items: readonly Item[]; size: CryptoIconSize } & Partial<
  Omit<IconStackProps<Item>, 'items' | 'size' | 'renderItem' | 'getItemKey'>
>

/** Several assets or networks. Their tickers stand in a tooltip. */
export function CryptoIconStack({ size, ...stack }: Props) {
  if (stack.items.length === 0) return null
  return (
    <IconStack
      size={size}
      borderRadius="50%"
      getTooltipContent={items => items.map(({ ticker }) => ticker).join(', ')}
      renderItem={item => <CryptoIcon {...item} size={size} />}
      getItemKey={({ talisoId }) => talisoId}
      {...stack}
    />
  )
}
