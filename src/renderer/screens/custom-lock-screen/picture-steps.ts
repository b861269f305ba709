import type { LockScreenModelId } from '#core/device-models/lock-screen-specs.ts'

export const CustomImageStep = {
  chooseImage: 'chooseImage',
  adjustImage: 'adjustImage',
  chooseContrast: 'chooseContrast',
  transferImage: 'transferImage',
} as const
export type CustomImageStep = (typeof CustomImageStep)[keyof typeof CustomImageStep]

export type ImportedPicture = { imageBase64DataUri: string }
export type CroppedImage = ImportedPicture & { width: number; height: number }

/** What every step tells the drawer around it. */
export type StepProps<Result> = {
  deviceModelId: LockScreenModelId
  onResult(result: Result): void
  onError(error: Error): void
}

// How events name the flow
const ANALYTICS_FLOW = 'custom lock screen'
export const ANALYTICS_DRAWER = 'custom lock screen'
export const pageView = { type: 'drawer', flow: ANALYTICS_FLOW, refreshSource: false }
