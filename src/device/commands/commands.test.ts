import { expect, test } from 'vitest'
import { readHex } from '#core/encoding/hex.ts'
import type { ApduResponse } from '../apdu/apdu.ts'
import { ApduBuilder } from '../apdu/apdu-builder.ts'
import { DeviceExchangeError } from './command-errors.ts'
import { defineCommand, required } from './define-command.ts'
import { getOsVersionCommand } from './os-version.ts'
import { CommandErrorHelper } from './status-errors.ts'

function response(hex: string): ApduResponse {
  const bytes = readHex(hex) as Uint8Array
  return { data: bytes.slice(0, -2), statusCode: bytes.slice(-2) }
}

const readTwoBytes = defineCommand({
  name: 'readTwoBytes',
  apdu: new ApduBuilder({ cla: 0xe0, ins: 1, p1: 0, p2: 0 }).build(),
  errors: new CommandErrorHelper(
    { '6a80': { message: 'Bad data', hint: 1 } },
    ({ hint, ...fields }) => new DeviceExchangeError({ tag: `AppError${hint}`, ...fields }),
  ),
  read: reply => required(reply.extract16BitUInt(), 'Number is missing'),
})

test.each([
  ['01029000', { data: 0x0102 }],
  ['019000', { error: { _tag: 'InvalidDeviceResponseError', message: 'Number is missing' } }],
  ['6a80', { error: { _tag: 'AppError1', message: 'Bad data', errorCode: '6a80' } }],
  ['5515', { error: { _tag: 'DeviceLockedError', errorCode: '5515' } }],
  ['6f00', { error: { _tag: 'UnknownDeviceExchangeError', errorCode: '6f00' } }],
])('the reply %s becomes a result', (reply, result) => {
  expect(readTwoBytes.parseResponse(response(reply), 'pelloB')).toMatchObject(result)
})

test('the system version tells what runs and how far the set-up is', () => {
  const versions = (target: string, version: string, flags: string) =>
    getOsVersionCommand.parseResponse(
      response(`${target}${version}04${flags}${'00'.repeat(5)}9000`),
      'mirel',
    )
  expect(versions('33000004', '09322e322d6f73752d31', '85034702')).toMatchObject({
    data: {
      isBootloader: false,
      isOsu: true,
      seVersion: '2.2-osu-1',
      secureElementFlags: {
        isPinValidated: true,
        isOnboarded: true,
        isInRecoveryMode: true,
        hasValidCertificate: false,
        endorsementSlots: 3,
        numberOfWords: 12,
        currentWordIndex: 7,
        onboardingState: 'WelcomeScreen3',
      },
    },
  })
  expect(versions('01000001', '03302e34', '000060ff')).toMatchObject({
    data: {
      isBootloader: true,
      mcuTargetId: 0x01000001,
      secureElementFlags: { numberOfWords: undefined, onboardingState: 'Unknown' },
    },
  })
})
