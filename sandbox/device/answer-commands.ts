import { concatBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { type AppRun, StatusError } from './device-app.ts'

/** An app's run from what answers each of its instructions. Everything else is refused. */
export function answerCommands(cla: number, answers: Record<number, AppRun>): AppRun {
  return apdu => {
    if (apdu.cla !== cla) throw new StatusError(StatusCodes.CLA_NOT_SUPPORTED)
    const answer = answers[apdu.ins]
    if (!answer) throw new StatusError(StatusCodes.INS_NOT_SUPPORTED)
    return answer(apdu)
  }
}

type Reply = ReturnType<AppRun>

/**
 * Collects a request that comes in several parts. `answer` gets all that has come so far, with the
 * latest part, and returns nothing (no promise either) until the request is whole.
 */
export function joinParts(
  answer: (received: Uint8Array, part: Apdu) => Reply,
  isFirst: (part: Apdu) => boolean,
): AppRun {
  let received: Uint8Array | undefined

  return part => {
    const before = isFirst(part) ? new Uint8Array() : received
    received = undefined
    if (!before) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const all = concatBytes(before, part.data)
    const reply = answer(all, part)
    if (reply === undefined) received = all
    return reply
  }
}
