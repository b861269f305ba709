import type readQrCode from 'jsqr'
import { appLogger } from '#core/log/app-logger.ts'

type Watch = {
  /** Shows the camera's picture. */
  video: HTMLVideoElement
  openCamera(): Promise<MediaStream>
  onFound(text: string): void
  onFail(): void
}

/** Between two looks, in milliseconds. One look takes up to 50 of them. */
const PAUSE = 150
/** Pixels along the longer side. More only cost time. */
const LONGEST_EDGE = 640

/** Ends with the first code, or when the returned function is called. Both switch the camera off. */
export function watchForQrCode({ video, openCamera, onFound, onFail }: Watch): () => void {
  let hasEnded = false
  let camera: MediaStream | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function end() {
    hasEnded = true
    clearTimeout(timer)
    for (const track of camera?.getTracks() ?? []) track.stop()
    video.srcObject = null
  }

  async function start() {
    const { default: read } = await import('jsqr')
    if (hasEnded) return
    camera = await openCamera()
    if (hasEnded) return end()
    video.srcObject = camera
    await video.play()
    look(read)
  }

  function look(read: typeof readQrCode) {
    if (hasEnded) return
    const picture = takePicture(video)
    const text = picture && read(picture.data, picture.width, picture.height)?.data
    if (!text) {
      timer = setTimeout(look, PAUSE, read)
      return
    }
    end()
    onFound(text)
  }

  start().catch(error => {
    // Taking the picture away while it starts to play is an error too.
    if (hasEnded) return
    appLogger.warn('the camera cannot be read', error)
    end()
    onFail()
  })
  return end
}

function takePicture(video: HTMLVideoElement): ImageData | undefined {
  const { videoWidth, videoHeight } = video
  if (!videoWidth || !videoHeight) return undefined
  const scale = Math.min(1, LONGEST_EDGE / Math.max(videoWidth, videoHeight))
  const width = Math.round(videoWidth * scale)
  const height = Math.round(videoHeight * scale)
  const drawing = new OffscreenCanvas(width, height).getContext('2d')
  drawing?.drawImage(video, 0, 0, width, height)
  return drawing?.getImageData(0, 0, width, height)
}
