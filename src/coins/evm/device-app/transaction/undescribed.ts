import { explainUnseen as explain, listUnseenRefusals } from '#clear-signing/core/undescribed.ts'

/** The app cannot show what it should sign, and signs nothing unseen. */
const UNSEEN = '6a80'

export const refusalsOfUnseen = listUnseenRefusals(UNSEEN)

export const explainUnseen = <Thrown>(error: Thrown, isCutOff: boolean) =>
  explain(error, isCutOff, UNSEEN)
