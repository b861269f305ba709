import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { DeviceActionErrorScreen } from '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
import {
  ClaimDialog,
  DialogWorld,
  MoveDialog,
  registerMadeUpFamily,
  StakeDialog,
  TakeBackDialog,
  TooMuchDialog,
} from '../made-up-family.tsx'

registerMadeUpFamily()
supplyFakeHost({ DeviceActionErrorScreen })

export const AllValidators = () => (
  <DialogWorld>
    <StakeDialog />
  </DialogWorld>
)

export const PreferredValidator = () => (
  <DialogWorld>
    <StakeDialog hasPreferred />
  </DialogWorld>
)

export const TakeBack = () => (
  <DialogWorld>
    <TakeBackDialog />
  </DialogWorld>
)

export const Move = () => (
  <DialogWorld>
    <MoveDialog />
  </DialogWorld>
)

export const Claim = () => (
  <DialogWorld>
    <ClaimDialog />
  </DialogWorld>
)

/** No field of the step shows what is wrong. */
export const ClaimTooMuch = () => (
  <DialogWorld>
    <ClaimDialog amount={500} />
  </DialogWorld>
)

export const NothingToSign = () => (
  <DialogWorld>
    <TooMuchDialog />
  </DialogWorld>
)
