import { useEffect, useRef, useState } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import { fetchCardPicture } from '#renderer/screens/pay/card/details/fetch-card-picture.ts'
import type { AppDispatch } from '#renderer/shell/store/renderer-state.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { describeFailure, ErrorText } from './blocks.tsx'

const colors = {
  dark: {
    cardBackgroundColor: '#1f1f1f',
    cardTextColor: '#ffffff',
    panBackgroundColor: '#000000',
    panTextColor: '#ffffff',
  },
  light: {
    cardBackgroundColor: '#f1f1f1',
    cardTextColor: '#000000',
    panBackgroundColor: '#ffffff',
    panTextColor: '#000000',
  },
}

const anew = { forceRefetch: true, subscribe: false }
const { endpoints } = cardApi
type Answer = { data?: unknown; error?: unknown }

const probes: Record<string, (dispatch: AppDispatch) => PromiseLike<Answer>> = {
  'Card status': dispatch => dispatch(endpoints.getCardStatus.initiate(undefined, anew)),
  User: dispatch => dispatch(endpoints.getCardUser.initiate(undefined, anew)),
  Cashback: dispatch => dispatch(endpoints.getCardCashback.initiate(undefined, anew)),
  Transactions: dispatch => dispatch(endpoints.getCardTransactions.initiate(undefined, anew)),
}

export function DetailsView() {
  return (
    <>
      <CardPicture />
      {Object.entries(probes).map(([label, run]) => (
        <Probe key={label} label={label} run={run} />
      ))}
    </>
  )
}

/** It goes with this view: nothing may keep the card's number. */
function CardPicture() {
  const dispatch = useAppDispatch()
  const [isLoading, setLoading] = useState(false)
  const [picture, setPicture] = useState<Blob>()
  const [failure, setFailure] = useState('')
  const image = useRef<HTMLImageElement>(null)
  useEffect(() => {
    if (!picture || !image.current) return
    const url = URL.createObjectURL(picture)
    image.current.src = url
    return () => URL.revokeObjectURL(url)
  }, [picture])

  async function request() {
    const isDark = matchMedia('(prefers-color-scheme: dark)').matches
    setLoading(true)
    setFailure('')
    try {
      setPicture(await fetchCardPicture(dispatch, colors[isDark ? 'dark' : 'light']))
    } catch (error) {
      setFailure(describeFailure(error))
    }
    setLoading(false)
  }

  if (picture)
    return <img ref={image} alt="Card details" className="aspect-[16/9] w-[360px] object-contain" />
  return (
    <>
      <button
        type="button"
        disabled={isLoading}
        className="aspect-[16/9] w-[360px] cursor-pointer rounded-md border border-muted outline-focus focus-visible:outline-2"
        onClick={() => void request()}
      >
        {isLoading ? 'Requesting…' : 'Request Card Details'}
      </button>
      {failure && <ErrorText error={failure} />}
    </>
  )
}

type ProbeProps = { label: string; run(dispatch: AppDispatch): PromiseLike<Answer> }

function Probe({ label, run }: ProbeProps) {
  const dispatch = useAppDispatch()
  const [isFetching, setFetching] = useState(false)
  const [{ data, error }, setAnswer] = useState<Answer>({})
  return (
    <div className="flex flex-col items-start gap-8">
      <ActionButton
        size="sm"
        appearance="accent"
        loading={isFetching}
        onClick={async () => {
          setFetching(true)
          setAnswer(await run(dispatch))
          setFetching(false)
        }}
      >
        {label}
      </ActionButton>
      {error !== undefined && <ErrorText error={describeFailure(error)} />}
      {data !== undefined && <RawValue title={`Answer: ${label}`} value={data} />}
    </div>
  )
}
