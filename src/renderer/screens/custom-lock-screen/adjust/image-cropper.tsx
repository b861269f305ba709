import {
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import Cropper from 'react-easy-crop'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { AnalyticsDrawerContext } from '#design/host/analytics-drawer.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Undo } from '#design/norva/icons/icon-set.tsx'
import { ImageCropError } from '../picture-errors.ts'
import type { CroppedImage } from '../picture-steps.ts'
import { type CropArea, cropImage } from './crop-image.ts'

export type CropParams = {
  crop: CropArea
  /** The picture to which they belong. */
  imageUuid: string
  /** Quarter turns against the clock: 0, -1, -2 or -3. */
  rotationIncrements: number
  zoom: number
}

type Props = {
  imageBase64DataUri: string
  targetDimensions: { width: number; height: number }
  initialCropParams?: CropParams | undefined
  setCropParams(params: CropParams): void
  /** Until the crop that the user sees is computed. */
  setLoading(isLoading: boolean): void
  onResult(image: CroppedImage): void
  onError(error: Error): void
  /** Stands beside the button that turns the picture. */
  children?: ReactNode
}

const AREA_PIXELS = 330
const MAX_ZOOM = 10
const REST_MILLISECONDS = 500

export function ImageCropper(props: Props) {
  const { imageBase64DataUri, targetDimensions, initialCropParams, children } = props
  const { setLoading, setCropParams, onResult, onError } = props
  const { t } = useTranslation()
  const [start] = useState(
    initialCropParams?.imageUuid === imageBase64DataUri ? initialCropParams : undefined,
  )
  const [position, setPosition] = useState({ x: 0, y: 0 })
  const [zoom, setZoom] = useState(start?.zoom ?? 1)
  const [rotationIncrements, setRotation] = useState(start?.rotationIncrements ?? 0)
  const [area, setArea] = useState<CropArea | null>(null)
  const picture = useRef<RefObject<HTMLImageElement | null>>(null)
  const reportTurn = useReportedTurn()

  const fail = (cause?: unknown) => onError(new ImageCropError(undefined, {}, { cause }))
  const crop = useEffectEvent((area: CropArea) =>
    cropImage({
      picture: picture.current?.current ?? null,
      targetDimensions,
      area,
      rotationIncrements,
    }),
  )
  const finish = useEffectEvent((image: CroppedImage) => {
    setLoading(false)
    onResult(image)
  })
  const giveUp = useEffectEvent(fail)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another turn asks for another crop
  useEffect(() => {
    if (!area) return
    let isWanted = true
    const timer = setTimeout(() => {
      crop(area).then(
        image => isWanted && finish(image),
        error => isWanted && giveUp(error),
      )
    }, REST_MILLISECONDS)
    return () => {
      isWanted = false
      clearTimeout(timer)
    }
  }, [area, rotationIncrements])

  function keep(crop: CropArea) {
    setLoading(true)
    setArea(crop)
    setCropParams({ crop, imageUuid: imageBase64DataUri, rotationIncrements, zoom })
  }

  function turn() {
    reportTurn()
    setLoading(true)
    setRotation((rotationIncrements - 1) % 4)
  }

  return (
    <>
      <div
        className="relative overflow-hidden rounded-md bg-muted"
        style={{ width: AREA_PIXELS, height: AREA_PIXELS }}
      >
        <Cropper
          image={imageBase64DataUri}
          aspect={targetDimensions.width / targetDimensions.height}
          objectFit="vertical-cover"
          crop={position}
          zoom={zoom}
          maxZoom={MAX_ZOOM}
          rotation={90 * rotationIncrements}
          {...(start && { initialCroppedAreaPixels: start.crop })}
          onCropChange={setPosition}
          onZoomChange={setZoom}
          // The completion of a move is silent about a restored position.
          onCropAreaChange={(_, pixels) => keep(pixels)}
          setImageRef={image => {
            picture.current = image
          }}
          mediaProps={{ onError: () => fail() }}
          cropperProps={{ 'aria-label': t('customImage.frame') }}
        />
      </div>
      <div className="flex flex-wrap items-center justify-center gap-12">
        <ActionButton size="sm" appearance="gray" icon={Undo} onClick={turn}>
          {t('customImage.rotate')}
        </ActionButton>
        {children}
      </div>
    </>
  )
}

function useReportedTurn() {
  const { analyticsDrawerName: drawer } = useContext(AnalyticsDrawerContext)
  return () => void track('button_clicked2', { button: 'Rotate', ...(drawer && { drawer }) })
}
