import { useState } from 'react'
import type { LockScreenModelId } from '#core/device-models/lock-screen-specs.ts'
import type { CropParams } from './adjust/image-cropper.tsx'
import type { ContrastResult } from './contrast/contrast-chooser.tsx'
import type { CroppedImage, CustomImageStep, ImportedPicture } from './picture-steps.ts'

export type FlowStep = CustomImageStep | 'done' | 'remove' | 'removed'

export type LockScreenFlow = ReturnType<typeof useLockScreenFlow>

/** What the user has chosen so far: on the way back it is still there. */
export function useLockScreenFlow(connectedModelId: LockScreenModelId) {
  const [step, setStep] = useState<FlowStep>('chooseImage')
  const [deviceModelId, setDeviceModelId] = useState(connectedModelId)
  const [isLoading, setLoading] = useState(false)
  const [error, setError] = useState<Error | null>(null)
  const [picture, setPicture] = useState<ImportedPicture>()
  const [cropParams, setCropParams] = useState<CropParams>()
  const [cropped, setCropped] = useState<CroppedImage>()
  const [contrast, setContrast] = useState<ContrastResult>()

  function goTo(next: FlowStep) {
    setError(null)
    setLoading(false)
    setStep(next)
  }
  return {
    step,
    goTo,
    deviceModelId,
    setDeviceModelId,
    isLoading,
    setLoading,
    error,
    setError,
    picture,
    setPicture,
    cropParams,
    setCropParams,
    cropped,
    setCropped,
    contrast,
    setContrast,
  }
}
