import type { Dialogs, Message } from '#desktop/dialogs.ts'
import type { Database } from '../database/database.ts'

// What the page cannot say any more, since there is none.

type Tell = Dialogs['showMessage']

const title = 'Taliso Wallet'

const reasons: Record<string, string> = {
  EROFS: 'The disk is read-only.',
  EACCES: 'This user may not write there.',
  EPERM: 'This user may not write there.',
  ENOSPC: 'The disk is full.',
  EDQUOT: 'The disk is full.',
}

/** Why the wallet did not start. */
export async function tellFailedStart(tell: Tell, error: unknown, folder: string): Promise<void> {
  const { code = '', syscall, message } = error as NodeJS.ErrnoException
  // On some read-only disks Node only says that a new folder is not there.
  const reason = reasons[code] ?? (syscall === 'mkdir' ? 'It cannot be made there.' : undefined)
  const text = reason
    ? `Taliso Wallet cannot start, because it cannot write to its folder ${folder}. ${reason}`
    : `Taliso Wallet cannot start. ${message}`
  await ask(tell, { title, text, buttons: ['OK'] })
}

/** Whether to start again after the browser that draws the window has died. */
export function tellLostWindow(tell: Tell): Promise<boolean> {
  return ask(tell, {
    title,
    text: 'The window of Taliso Wallet ended unexpectedly. Your accounts and settings are stored.',
    buttons: ['Start again', 'Close'],
  })
}

/** What the disk has not taken is lost with this process. So the user may make room first. */
export async function storeRest(tell: Tell, database: Database): Promise<void> {
  const message: Message = {
    title,
    text: 'Your last changes are not stored yet, because the disk does not take them. Make some room on it, then try again.',
    buttons: ['Try again', 'Close without them'],
  }
  while (!(await database.storeRest())) if (!(await ask(tell, message))) return
}

/** A system without message boxes still has the terminal. */
async function ask(tell: Tell, message: Message): Promise<boolean> {
  console.error(message.text)
  return tell(message).catch(error => {
    console.error(error.message)
    return false
  })
}
