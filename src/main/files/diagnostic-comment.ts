import { join } from 'node:path'
import { defineError } from '#core/errors/typed-error.ts'
import { looksLikeSecret } from '#core/log/secret-text.ts'
import { writeFileAtomically } from '#desktop/system/atomic-write.ts'

export const DiagnosticCommentRejectedError = defineError<{ code: string }>(
  'DiagnosticCommentRejectedError',
)

/** Keeps the last comment beside the data files. The page has screened it; this is the last gate. */
export async function saveDiagnosticComment(directory: string, comment: string): Promise<void> {
  const text = comment.trim()
  if (!text || looksLikeSecret(text)) {
    throw new DiagnosticCommentRejectedError('Diagnostic comment was rejected', {
      code: 'DIAGNOSTIC_COMMENT_REJECTED',
    })
  }
  await writeFileAtomically(join(directory, 'diagnostic-comment.txt'), [Buffer.from(text)])
}
