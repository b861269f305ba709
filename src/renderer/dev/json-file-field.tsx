import { type DragEvent, type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Upload } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'

type Props = {
  /** Gets what the file holds, which nobody has checked. */
  onRead(value: unknown, fileName: string): void | Promise<void>
  /** The file is no JSON, or `onRead` has thrown. */
  onError(error: Error): void
  'data-testid'?: string
  children?: ReactNode
}

/** Takes a JSON file, dropped or chosen. */
export function JsonFileField({ onRead, onError, children, ...attributes }: Props) {
  const { t } = useTranslation()
  const [isOver, setOver] = useState(false)
  const [isReading, setReading] = useState(false)

  async function read(file: File | undefined) {
    if (!file) return
    setReading(true)
    try {
      if (!/\.json$/i.test(file.name) && file.type !== 'application/json')
        throw new Error(t('jsonFile.wrongType'))
      await onRead(parse(await file.text()), file.name)
    } catch (error) {
      onError(toError(error))
    } finally {
      setReading(false)
    }
  }

  function parse(text: string): unknown {
    try {
      return JSON.parse(text)
    } catch (cause) {
      // The parser quotes the text, which may hold what is private.
      throw new Error(t('jsonFile.noJson'), { cause })
    }
  }

  function follow(event: DragEvent, isOver: boolean) {
    event.preventDefault()
    event.stopPropagation()
    setOver(isOver)
  }

  return (
    <label
      onDragOver={event => follow(event, true)}
      onDragLeave={event => follow(event, false)}
      onDrop={event => {
        follow(event, false)
        void read(event.dataTransfer.files[0])
      }}
      className={cn(
        'flex w-full cursor-pointer items-center justify-center gap-8 rounded-md border border-dashed border-muted p-16 body-3 text-muted outline-focus hover:bg-muted-transparent-hover has-focus-visible:outline-2',
        isOver && 'border-active bg-muted-transparent',
      )}
    >
      {isReading ? <LoadingSpinner size={20} /> : <Upload size={20} />}
      {isReading ? t('jsonFile.reading') : (children ?? t('jsonFile.dropOrBrowse'))}
      <input
        type="file"
        className="sr-only"
        accept=".json,application/json"
        onChange={event => {
          const [file] = event.target.files ?? []
          event.target.value = '' // the same file can be chosen again
          void read(file)
        }}
        {...attributes}
      />
    </label>
  )
}
