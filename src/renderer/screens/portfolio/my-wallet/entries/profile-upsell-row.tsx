import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Tavro } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemLeading,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

type Props = { title: string; description: string; cta: string; onClick(): void }

/** The offer of a larger device, which may take more than a line. */
export const ProfileUpsellRow = ({ title, description, cta, onClick }: Props) => (
  <ListItem>
    <ListItemLeading>
      <Spot icon={Tavro} size={48} />
    </ListItemLeading>
    <ListItemContent>
      <span className="body-2-semi-bold text-base">{title}</span>
      <span className="line-clamp-2 body-3 text-muted">{description}</span>
    </ListItemContent>
    <ListItemTrailing>
      <ActionButton size="sm" onClick={onClick}>
        {cta}
      </ActionButton>
    </ListItemTrailing>
  </ListItem>
)
