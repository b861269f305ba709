import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import { InvalidDeviceResponseError } from '../commands/command-errors.ts'

const FRAME_SIZE = 64
const APDU_TAG = 0x05

/**
 * Cuts an APDU into HID reports. Each holds the channel, the tag and its index; the first one also
 * the length of the whole. Zeros fill the last.
 */
export function toHidFrames(channel: number, apdu: Uint8Array): Uint8Array[] {
  const message = new ByteArrayBuilder()
    .add16BitUIntToData(apdu.length)
    .addBufferToData(apdu)
    .build()
  const frames: Uint8Array[] = []
  for (let start = 0; start < message.length; start += FRAME_SIZE - HEADER_SIZE) {
    const frame = new Uint8Array(FRAME_SIZE)
    frame.set(frameHeader(channel, frames.length))
    frame.set(message.subarray(start, start + FRAME_SIZE - HEADER_SIZE), HEADER_SIZE)
    frames.push(frame)
  }
  return frames
}

const HEADER_SIZE = 5

function frameHeader(channel: number, index: number): Uint8Array {
  return Uint8Array.of(channel >> 8, channel & 0xff, APDU_TAG, index >> 8, index & 0xff)
}

/** Joins the reports of one reply. Gives the reply with its last report, nothing before. */
export function createHidReplyReader(
  channel: number,
): (frame: Uint8Array) => Uint8Array | undefined {
  let received: Uint8Array[] = []
  return frame => {
    const view = new DataView(frame.buffer, frame.byteOffset, frame.byteLength)
    const isForUs =
      frame.length > HEADER_SIZE && view.getUint16(0) === channel && frame[2] === APDU_TAG
    if (!isForUs) return undefined
    const index = view.getUint16(3)
    if (index !== received.length) {
      throw new InvalidDeviceResponseError(
        `HID report ${index} came in place of ${received.length}`,
      )
    }
    received.push(frame.subarray(HEADER_SIZE))
    const message = concat(received)
    const length = new DataView(message.buffer).getUint16(0)
    if (message.length < length + 2) return undefined
    received = []
    return message.slice(2, length + 2)
  }
}

function concat(parts: Uint8Array[]): Uint8Array {
  return parts
    .reduce((builder, part) => builder.addBufferToData(part), new ByteArrayBuilder())
    .build()
}
