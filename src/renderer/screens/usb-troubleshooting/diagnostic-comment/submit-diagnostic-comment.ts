import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import { looksLikeSecret } from '#core/log/secret-text.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'

export const DiagnosticCommentRejectedError = defineError<{ code: string }>(
  'DiagnosticCommentRejectedError',
)
export const DiagnosticCommentSaveError = defineError<{ code: string }>(
  'DiagnosticCommentSaveError',
)

/** Keeps the comment for the support, unless it is empty or seems to hold a secret. */
export async function submitDiagnosticComment(comment: string): Promise<void> {
  const text = comment.trim()
  if (!text || looksLikeSecret(text)) {
    throw new DiagnosticCommentRejectedError('Diagnostic comment was rejected', {
      code: 'DIAGNOSTIC_COMMENT_REJECTED',
    })
  }
  try {
    await getWindowBridge().files.saveDiagnosticComment(text)
  } catch (cause) {
    if (isErrorNamed(cause, 'DiagnosticCommentRejectedError')) throw cause
    throw new DiagnosticCommentSaveError(
      'Diagnostic comment could not be saved',
      { code: 'DIAGNOSTIC_COMMENT_SAVE_FAILED' },
      { cause },
    )
  }
}
