import { createPart } from '#design/norva/surfaces/create-part.ts'

export const UnavailableSectionHeader = createPart(
  'div',
  'flex h-48 items-end px-8 pb-8 body-3-semi-bold text-muted',
)
