import { type ReactNode, useLayoutEffect } from 'react'
import { useSendFlowNavigation } from '../flow/flow-context.tsx'
import type { ReachableStep } from '../flow/flow-types.ts'
import type { RentPhase } from './rent/rent-state.ts'
import { SponsoredFeeContext } from './sponsored-fee.ts'
import { useSponsoredFeeOfFlow } from './use-sponsored-fee-of-flow.ts'

/** Stands around the dialog: a rent goes on from step to step. */
export function SponsoredFeeProvider({ children }: { children?: ReactNode }) {
  const sponsoredFee = useSponsoredFeeOfFlow()
  useFollowPhase(sponsoredFee.rent.phase)
  return <SponsoredFeeContext value={sponsoredFee}>{children}</SponsoredFeeContext>
}

const stepOfPhase: Partial<Record<RentPhase, ReachableStep>> = {
  rentSignature: 'SPONSORED_RENT_SIGNATURE',
  polling: 'SPONSORED_POLLING',
  delivered: 'SIGNATURE',
  failed: 'SPONSORED_FAILURE',
}

/** The dialog shows what the rent has come to; the other phases leave it where it is. */
function useFollowPhase(phase: RentPhase) {
  const { goToStep } = useSendFlowNavigation().navigation
  // Before the step of the earlier phase is painted once more.
  useLayoutEffect(() => {
    const step = stepOfPhase[phase]
    if (step) goToStep(step)
  }, [phase, goToStep])
}
