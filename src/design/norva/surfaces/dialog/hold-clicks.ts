/** Milliseconds. A double click has passed by then, and its maker sees what has come up. */
const PAUSE = 1000

const events = ['pointerdown', 'mousedown', 'click', 'keydown']

const announced = new WeakSet<object>()

/**
 * Someone else has opened a dialog, perhaps right under the user's pointer: a click or a key that was
 * meant for what stood there before must not answer it. Escape does, since it refuses. Each question
 * holds them once, whatever steps it has.
 */
export function holdClicksFor(question: object): void {
  if (announced.has(question)) return
  announced.add(question)
  const end = Date.now() + PAUSE
  for (const event of events) window.addEventListener(event, swallow, { capture: true })
  // The pointer shows it.
  document.documentElement.dataset.holdsClicks = String(end)
  setTimeout(() => {
    if (document.documentElement.dataset.holdsClicks !== String(end)) return // another one goes on
    delete document.documentElement.dataset.holdsClicks
    for (const event of events) window.removeEventListener(event, swallow, { capture: true })
  }, PAUSE)
}

function swallow(event: Event): void {
  if (event instanceof KeyboardEvent && event.key === 'Escape') return
  event.preventDefault()
  event.stopImmediatePropagation()
}
