import { network } from '#core/network/network.ts'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import type { CardPictureColors } from '#packages/pay/card-api/card-protocol.ts'
import { CHANGE_TIMEOUT } from '#packages/pay/card-api/card-requests.ts'
import type { AppDispatch } from '#renderer/shell/store/renderer-state.ts'

/**
 * The card with its whole number. It comes as bytes: under its own address, the browser would keep it
 * on the disk.
 */
export async function fetchCardPicture(
  dispatch: AppDispatch,
  colors: CardPictureColors,
  signal?: AbortSignal,
): Promise<Blob> {
  const { initiate } = cardApi.endpoints.createCardDetailsToken
  const { imageUrl } = await dispatch(initiate(colors, { track: false })).unwrap()
  const { data, headers } = await network<Uint8Array<ArrayBuffer>>({
    url: imageUrl,
    asBytes: true,
    timeout: CHANGE_TIMEOUT,
    ...(signal && { signal }),
  })
  return new Blob([data], { type: headers.get('Content-Type') ?? 'image/png' })
}
