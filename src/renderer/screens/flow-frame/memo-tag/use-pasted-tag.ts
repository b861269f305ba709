import { type ClipboardEvent, type DragEvent, useState } from 'react'
import { UnreadablePaste } from '#design/older/form/use-pasted-figure.ts'

/**
 * For fields that keep only digits: "Tag: 1048 (min. 20 XRP)" would become 104820, which is somebody else's.
 * What is pasted or dropped there must hold one number, and takes the place of all that stood there.
 */
export function usePastedTag(onTag: (tag: string) => void) {
  const [refusal, setRefusal] = useState<Error>()

  function read(text: string) {
    const [tag, ...others] = text.match(/[\p{L}\d.,]*\d[\p{L}\d.,]*/gu) ?? []
    const isTag = !!tag && /^\d+$/.test(tag) && others.length === 0
    setRefusal(isTag ? undefined : new UnreadablePaste())
    if (isTag) onTag(tag)
  }

  const handlers = {
    onPaste(event: ClipboardEvent<HTMLInputElement>) {
      event.preventDefault()
      read(event.clipboardData.getData('text'))
    },
    onDrop(event: DragEvent<HTMLInputElement>) {
      event.preventDefault()
      event.currentTarget.focus()
      read(event.dataTransfer.getData('text'))
    },
    onInput: () => setRefusal(undefined),
  }
  return { refusal, handlers }
}
