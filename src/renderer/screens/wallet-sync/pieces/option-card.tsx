import { CardButton, type CardButtonProps } from '#design/norva/controls/card-button.tsx'

/** A choice. In the dark scheme the usual card has the colour of the drawer. */
export const OptionCard = (props: CardButtonProps) => (
  <CardButton
    className="enabled:bg-muted enabled:hover:bg-muted-hover enabled:active:bg-muted-pressed"
    {...props}
  />
)
