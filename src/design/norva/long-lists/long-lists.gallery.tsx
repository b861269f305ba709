import { useState } from 'react'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Search } from '../controls/search.tsx'
import { VirtualList } from './virtual-list.tsx'

const PAGE = 100

/** Pages come half a second after they were asked for. The third one fails. */
export function Pages() {
  const [items, setItems] = useState(() => makePage(0))
  const [requests, setRequests] = useState(0)
  const [isLoading, setLoading] = useState(false)
  const [isAtTop, setAtTop] = useState(false)

  function loadNext() {
    setRequests(requests + 1)
    setLoading(true)
    setTimeout(() => {
      if (items.length < 2 * PAGE) setItems([...items, ...makePage(items.length)])
      setLoading(false)
    }, 500)
  }

  return (
    <div className="flex flex-col gap-8">
      <button type="button" onClick={() => setAtTop(!isAtTop)}>
        To the top
      </button>
      <p data-requests={requests}>
        {items.length} rows after {requests} requests
      </p>
      <div style={{ height: 320 }}>
        <VirtualList
          items={items}
          itemHeight={40}
          hasNextPage
          isLoading={isLoading}
          onVisibleItemsScrollEnd={loadNext}
          scrollToTop={isAtTop}
          renderItem={item => (
            <div data-row={item} style={{ height: item % 3 ? 40 : 64 }}>
              Row {item}
            </div>
          )}
        />
      </div>
    </div>
  )
}

const manyRows = Array.from({ length: 10_000 }, (_, index) => index + 1)

export function ManyRows() {
  return (
    <div style={{ height: 600 }}>
      <VirtualList
        items={manyRows}
        itemHeight={64}
        renderItem={row => (
          <div data-row={row} className="flex h-64 items-center gap-12">
            <CryptoIcon talisoId="bitcoin" ticker="BTC" size={40} />
            <span className="body-2-semi-bold">Bitcoin {row}</span>
          </div>
        )}
      />
    </div>
  )
}

function makePage(start: number): number[] {
  return Array.from({ length: PAGE }, (_, index) => start + index)
}

export function Searching() {
  const [value, setValue] = useState('')
  const [settled, setSettled] = useState('nothing yet')
  return (
    <div className="flex w-400 flex-col gap-8">
      <Search
        value={value}
        placeholder="Search accounts"
        onChange={setValue}
        onDebouncedChange={(now, before) => setSettled(`“${now}” after “${before}”`)}
      />
      <p data-settled>{settled}</p>
    </div>
  )
}
