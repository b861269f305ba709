// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { submitDiagnosticComment } from './submit-diagnostic-comment.ts'

const save = vi.fn()
startFakeMainProcess({ 'save-diagnostic-comment': save })
afterEach(() => void save.mockReset())

const rejected = { name: 'DiagnosticCommentRejectedError', code: 'DIAGNOSTIC_COMMENT_REJECTED' }

it.each([
  ' \n ',
  'my pin is 4711',
  'It says: legal winner thank year wave sausage worth useful legal winner thank yellow',
])('never lets %j leave the page', async text => {
  await expect(submitDiagnosticComment(text)).rejects.toMatchObject(rejected)
  expect(save).not.toHaveBeenCalled()
})

it('saves what is left, and tells a refusal from a failure', async () => {
  await submitDiagnosticComment(' The screen stays black. ')
  expect(save).toHaveBeenCalledWith('The screen stays black.')

  save.mockRejectedValueOnce(Object.assign(new Error('no'), rejected))
  await expect(submitDiagnosticComment('a')).rejects.toMatchObject(rejected)
  save.mockRejectedValueOnce(new Error('The disk is full'))
  await expect(submitDiagnosticComment('a')).rejects.toMatchObject({
    name: 'DiagnosticCommentSaveError',
    code: 'DIAGNOSTIC_COMMENT_SAVE_FAILED',
  })
})
