import type { Apdu } from './apdu.ts'
import { ByteAppender } from './byte-appender.ts'

/** The data length of an APDU is one byte. */
export const APDU_MAX_PAYLOAD = 255

type ApduHeader = Omit<Apdu, 'data'>

export class ApduBuilder extends ByteAppender {
  private readonly header: ApduHeader

  constructor({ cla, ins, p1, p2 }: ApduHeader) {
    super(APDU_MAX_PAYLOAD)
    this.header = { cla: cla & 0xff, ins: ins & 0xff, p1: p1 & 0xff, p2: p2 & 0xff }
  }

  build(): Apdu {
    return { ...this.header, data: this.content() }
  }
}
