import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { ApduBuilder } from '#device/apdu/apdu-builder.ts'
import { readAppAddress, readAppConfig } from '#device/commands/app-replies.ts'
import { defineCommand } from '#device/commands/define-command.ts'
import type { Chunk } from '#device/commands/send-in-chunks.ts'

const cla = 0xe0
const SECP256K1 = 0x40

export const getAddressCommand = (path: string, checkOnDevice: boolean) =>
  defineCommand({
    name: 'GetAddress',
    apdu: new ApduBuilder({ cla, ins: 0x02, p1: Number(checkOnDevice), p2: SECP256K1 })
      .addBufferToData(serializeDerivationPath(path))
      .build(),
    read: readAppAddress,
  })

export const signTransactionCommand = ({ chunkedData, extend, more }: Chunk) =>
  defineCommand({
    name: 'SignTransaction',
    apdu: new ApduBuilder({
      cla,
      ins: 0x04,
      p1: Number(extend) | (more ? 0x80 : 0),
      p2: SECP256K1,
    })
      .addBufferToData(chunkedData)
      .build(),
    read: (_reply, _deviceModelId, { data }) => data,
  })

export const getAppConfigCommand = defineCommand({
  name: 'GetAppConfig',
  apdu: new ApduBuilder({ cla, ins: 0x06, p1: 0, p2: 0 }).build(),
  read: readAppConfig,
})
