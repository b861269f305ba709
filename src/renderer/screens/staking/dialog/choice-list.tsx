import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ChevronRight } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

export type Choice = {
  icon: Icon
  title: string
  description: string
  isDisabled?: boolean
  testId: string
  onChoose(): void
}

/** What can be done with a stake, each in a dialog of its own. */
export function ChoiceList({ choices }: { choices: readonly Choice[] }) {
  return choices.map(({ icon, title, description, isDisabled = false, testId, onChoose }) => (
    <ListItem key={testId} disabled={isDisabled} data-testid={testId} onClick={onChoose}>
      <ListItemLeading>
        <Spot icon={icon} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{title}</ListItemTitle>
        <ListItemDescription>{description}</ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ChevronRight size={20} />
      </ListItemTrailing>
    </ListItem>
  ))
}
