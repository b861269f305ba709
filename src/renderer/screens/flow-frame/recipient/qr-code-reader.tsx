import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { watchForQrCode } from './watch-for-qr-code.ts'

export type QrCodeReaderProps = {
  /** The text of the first code that the camera sees. */
  onPick(text: string): void
  onClose(): void
  openCamera?: () => Promise<MediaStream>
}

/** Shows what the camera sees until there is a QR code in it. */
export function QrCodeReader({ onClose, ...camera }: QrCodeReaderProps) {
  const { t } = useTranslation()
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader title={t('qrCodeReader.title')} onClose={onClose} />
        <DialogBody>
          <CameraView {...camera} />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

/** The same without a dialog of its own. */
export function CameraView(props: Omit<QrCodeReaderProps, 'onClose'>) {
  const { openCamera = openDefaultCamera } = props
  const { t } = useTranslation()
  const video = useRef<HTMLVideoElement>(null)
  const [hasFailed, setFailed] = useState(false)
  const pick = useEffectEvent(props.onPick)

  useEffect(() => {
    if (!video.current) return
    return watchForQrCode({
      video: video.current,
      openCamera,
      onFound: text => pick(text),
      onFail: () => setFailed(true),
    })
  }, [openCamera])

  if (hasFailed)
    return (
      <p role="alert" className="py-24 text-center body-2 text-muted">
        {t('qrCodeReader.noCamera')}
      </p>
    )
  return (
    <video
      ref={video}
      muted
      playsInline
      aria-label={t('qrCodeReader.title')}
      data-testid="qr-code-camera"
      className="aspect-square w-full rounded-lg bg-muted object-cover"
    />
  )
}

const openDefaultCamera = () => navigator.mediaDevices.getUserMedia({ video: true })
