import { useState } from 'react'
import { ActionButton } from '../controls/action-button.tsx'
import { IconButton } from '../controls/icon-button.tsx'
import { ChevronDown, Copy, More, PenEdit, Trash } from '../icons/icon-set.tsx'
import { ListItem } from '../lists/list-item.tsx'
import { ListItemContent, ListItemTitle, ListItemTrailing } from '../lists/row-parts.tsx'
import { CryptoIcon } from '../media/crypto-icon.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuRadioGroup,
  ActionsMenuRadioItem,
  ActionsMenuTrigger,
} from './actions-menu.tsx'
import {
  KitPopover,
  KitPopoverAnchor,
  KitPopoverContent,
  KitPopoverTrigger,
} from './kit-popover.tsx'
import { Select } from './select.tsx'

const ignore = () => {}

export function Menus() {
  const [last, setLast] = useState('nothing')
  const [token, setToken] = useState('tron')
  return (
    <div className="flex items-center justify-between gap-32">
      <p>Chosen: {last}</p>
      <ActionsMenu>
        <ActionsMenuTrigger>
          <IconButton icon={More} appearance="gray" size="sm" aria-label="Actions" />
        </ActionsMenuTrigger>
        <ActionsMenuContent>
          <ActionsMenuItem icon={PenEdit} onClick={() => setLast('rename')}>
            Rename
          </ActionsMenuItem>
          <ActionsMenuItem icon={Copy} disabled onClick={() => setLast('copy')}>
            Copy
          </ActionsMenuItem>
          <ActionsMenuItem icon={Trash} appearance="red" onClick={() => setLast('remove')}>
            Remove
          </ActionsMenuItem>
        </ActionsMenuContent>
      </ActionsMenu>
      <div className="w-400">
        <ActionsMenu>
          <ActionsMenuTrigger>
            <ListItem density="compact">
              <ListItemContent>
                <ListItemTitle>Pay fees in</ListItemTitle>
              </ListItemContent>
              <ListItemTrailing>
                {token.toUpperCase()}
                <ChevronDown size={20} />
              </ListItemTrailing>
            </ListItem>
          </ActionsMenuTrigger>
          <ActionsMenuContent matchWidth>
            <ActionsMenuRadioGroup value={token} onValueChange={setToken}>
              {['tron', 'celo'].map(id => (
                <ActionsMenuRadioItem key={id} value={id}>
                  <CryptoIcon talisoId={id} ticker={id.toUpperCase()} />
                  {id.toUpperCase()}
                </ActionsMenuRadioItem>
              ))}
            </ActionsMenuRadioGroup>
          </ActionsMenuContent>
        </ActionsMenu>
      </div>
    </div>
  )
}

const strategies = ['Oldest coins first', 'Lowest fee', 'Custom'].map((label, index) => ({
  label,
  value: String(index),
}))

export function Selects() {
  const [value, setValue] = useState('1')
  return (
    <div className="grid grid-cols-3 items-end gap-16">
      <Select label="Strategy" items={strategies} value={value} onValueChange={setValue} />
      <Select aria-label="Empty" items={strategies} placeholder="Choose a strategy" />
      <Select label="Disabled" items={strategies} value="0" disabled />
    </div>
  )
}

export function Popovers() {
  const [isHintShown, showHint] = useState(false)
  return (
    <div className="flex gap-32 pt-64">
      <KitPopover>
        <KitPopoverTrigger>
          <ActionButton appearance="gray">With an overlay</ActionButton>
        </KitPopoverTrigger>
        <KitPopoverContent overlay align="start" className="w-256">
          <p className="mb-8">What stands here belongs to the button above.</p>
          <ActionButton size="sm" onClick={ignore}>
            Go on
          </ActionButton>
        </KitPopoverContent>
      </KitPopover>
      <KitPopover open={isHintShown}>
        <KitPopoverAnchor>
          <ActionButton appearance="gray" onClick={() => showHint(!isHintShown)}>
            Controlled
          </ActionButton>
        </KitPopoverAnchor>
        <KitPopoverContent side="top" align="end" className="max-w-256">
          A hint
        </KitPopoverContent>
      </KitPopover>
    </div>
  )
}
