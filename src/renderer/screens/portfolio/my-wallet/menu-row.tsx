import { cn } from '#design/norva/foundations/class-names.ts'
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
import { Spot, type SpotAppearance } from '#design/norva/media/spot.tsx'

export type MenuRowProps = {
  icon: Icon
  /** Of the icon. */
  appearance?: SpotAppearance
  title: string
  description?: string | undefined
  /** Whether more follows in the wallet. */
  hasChevron?: boolean
  onClick(): void
}

export const MenuRow = (props: MenuRowProps) => (
  <ListItem onClick={props.onClick}>
    <ListItemLeading>
      <Spot icon={props.icon} size={40} appearance={props.appearance ?? 'base'} />
    </ListItemLeading>
    <ListItemContent>
      <ListItemTitle>{props.title}</ListItemTitle>
      {props.description && (
        <ListItemDescription className={cn(props.appearance === 'warning' && 'text-warning')}>
          {props.description}
        </ListItemDescription>
      )}
    </ListItemContent>
    {props.hasChevron && (
      <ListItemTrailing>
        <ChevronRight size={20} className="text-muted" />
      </ListItemTrailing>
    )}
  </ListItem>
)
