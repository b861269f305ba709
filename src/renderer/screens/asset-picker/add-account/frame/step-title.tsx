import { createPart } from '#design/norva/surfaces/create-part.ts'

export const StepTitle = createPart('h2', 'shrink-0 px-8 pt-8 pb-24 heading-4-semi-bold text-base')
