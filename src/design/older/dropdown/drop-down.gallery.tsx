import { useState } from 'react'
import { Button } from '../buttons/button.tsx'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { DropDownItem } from './drop-down-item.tsx'
import { DropDownSelector } from './drop-down-selector.tsx'

const orders = [
  { key: 'name', label: 'By name' },
  { key: 'value', label: 'By value' },
  { key: 'date', label: 'By date', disabled: true },
  { key: 'chain', label: 'By chain' },
]

type Order = (typeof orders)[number]

const renderOrder = ({ item, isActive }: { item: Order; isActive: boolean }) => (
  <DropDownItem isActive={isActive} disabled={item.disabled}>
    {item.label}
  </DropDownItem>
)

export function Selector() {
  const [order, setOrder] = useState<Order | undefined>(orders[1])
  return (
    <Box horizontal alignItems="flex-start" height={240}>
      <DropDownSelector
        buttonId="order"
        items={orders}
        renderItem={renderOrder}
        controlled
        value={order}
        onChange={setOrder}
      >
        {({ isOpen, value }) => (
          <Box horizontal alignItems="center" gap={4}>
            <Text ff="Inter|SemiBold" fontSize={4}>
              {value?.label}
            </Text>
            {isOpen ? <StrokeIcons.ChevronUp size="S" /> : <StrokeIcons.ChevronDown size="S" />}
          </Box>
        )}
      </DropDownSelector>
    </Box>
  )
}

export const ActionMenu = () => (
  <Box horizontal alignItems="flex-start" height={240}>
    <DropDownSelector buttonId="menu" items={orders} renderItem={renderOrder}>
      {() => <Button primary>Manage</Button>}
    </DropDownSelector>
  </Box>
)
