import { Information } from '#design/norva/icons/icon-set.tsx'

type ContactsDisclaimerProps = {
  text: string
  /** For the element that it describes. */
  disclaimerId?: string
  testID?: string
}

export const ContactsDisclaimer = ({ text, disclaimerId, testID }: ContactsDisclaimerProps) => (
  <div
    id={disclaimerId}
    data-testid={testID}
    className="flex items-start gap-12 rounded-md bg-surface p-12 body-3 text-muted"
  >
    <Information size={24} aria-hidden="true" className="shrink-0" />
    <p className="self-center">{text}</p>
  </div>
)
