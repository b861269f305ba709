import { getDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { getDeviceHolder } from '../signing/device-holders.ts'

const OPEN_CURTAIN = '[data-curtain]:not([data-state="closed"])'

/** Whether an app that asks now would come between the user and something else. */
export function isUserBusy(frame: HTMLIFrameElement, appId: string): boolean {
  return isDialogAbove(frame) || isDeviceTaken(appId)
}

/** A dialog that holds the app itself stands before its frame. */
function isDialogAbove(frame: HTMLIFrameElement): boolean {
  return [...document.querySelectorAll(OPEN_CURTAIN)].some(
    curtain => frame.compareDocumentPosition(curtain) & Node.DOCUMENT_POSITION_FOLLOWING,
  )
}

/** The app may ask while it speaks with the device itself. */
function isDeviceTaken(appId: string): boolean {
  return getDeviceManagementKit().isReserved && getDeviceHolder()?.id !== appId
}
