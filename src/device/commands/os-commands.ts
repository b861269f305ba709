import { ApduBuilder } from '../apdu/apdu-builder.ts'
import type { Command } from './command.ts'
import { defineCommand } from './define-command.ts'
import { dashboardInstructions, systemInstructions } from './os-instructions.ts'
import { appStatusErrors } from './status-errors.ts'

const openAppErrors = appStatusErrors('OpenAppCommandError', {
  '5501': 'The user refused to open the app',
  '6807': 'The app is not installed',
  '6985': 'The user refused to open the app',
})

/** Waits for the user's consent. Many models disconnect for a moment after it. */
export function openAppCommand(appName: string): Command<void> {
  return defineCommand({
    name: 'openApp',
    args: { appName },
    apdu: new ApduBuilder(dashboardInstructions.openApp).addAsciiStringToData(appName).build(),
    errors: openAppErrors,
    read: () => undefined,
  })
}

/** Back to the dashboard, with the same short disconnection. */
export const closeAppCommand: Command<void> = defineCommand({
  name: 'closeApp',
  apdu: new ApduBuilder(systemInstructions.closeApp).build(),
  read: () => undefined,
})
