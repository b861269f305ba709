import { CUSTOM_LOCK_SCREEN_MODELS } from '#core/device-models/lock-screen-specs.ts'
import { CustomLockScreenDevicePreview } from './preview/custom-lock-screen-device-preview.tsx'

const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 64" preserveAspectRatio="none">
  <path fill="#bbb" d="M0 0h40v64H0z"/><circle cx="20" cy="24" r="10" fill="#fff"/>
  <path fill="#444" d="m0 64 14-26 10 14 6-8 10 20z"/></svg>`
const source = `data:image/svg+xml,${encodeURIComponent(drawing)}`

/** Without a picture, while it comes, with the device's question, and at rest. */
export const Previews = () => (
  <div className="flex flex-wrap gap-24">
    {CUSTOM_LOCK_SCREEN_MODELS.flatMap(deviceModelId =>
      [
        { loadingProgress: 0.4 },
        { source, loadingProgress: 0.6 },
        { source, showConfirmationButton: true },
        { source },
      ].map(state => (
        <CustomLockScreenDevicePreview
          key={`${deviceModelId} ${JSON.stringify(Object.keys(state))}`}
          deviceModelId={deviceModelId}
          {...state}
        />
      )),
    )}
  </div>
)
