/*
 * Ties the exercises in an article's text to their stored answers, depending on who is reading.
 * When a text arrives, its work orders are framed first; someone preparing a lesson then gets
 * links to the class's answers, a signed-in reader gets working fields, and anyone else is sent to
 * the login dialog on a click. close() undoes what open() set up when the user changes or leaves.
 */
import { watch } from 'vue'
import { useRoute } from 'vue-router'
import { areaPorts } from '@/service/areaPorts'
import type { ArticlePlace, TextStages } from '@/service/book/textPart'
import { useViewer } from '@/service/book/useViewer'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { queryText } from '@/service/web/queryText'
import { useWhenShownAgain } from '@/ui/useWhenShownAgain'
import { bindChoiceScope, lockChoiceScopes } from './choices'
import './exercises.css'
import { BLANK, CHOICE } from './markup'
import { listParagraphs, useFillParagraphs } from './paragraphs'
import { openSavedAnswers } from './savedAnswers'
import { useTicketTables } from './tables'
import { addTeacherLinks } from './teacherLinks'
import { initTicketTables, type Ticket } from './wrapTickets'

const FIRST_RETRY_MS = 5000
/**
 * The delay doubles up to this: failed loads in a row are followed by waits of 5, 10, 20, 40, 80
 * and again 80 seconds.
 */
const LAST_RETRY_MS = 80_000

/** Lets students answer what stands in the text, and shows what they have answered. Teachers find there what their class has answered. */
export default function useExercises(place: ArticlePlace): Partial<TextStages> {
  const userStore = useUserStore()
  const route = useRoute()
  const { isPreparing } = useViewer()
  let text: HTMLElement | undefined
  let tickets: Ticket[] = []
  let exercises: ReturnType<typeof openExercises> | undefined

  function openExercises(text: HTMLElement) {
    const answers = openSavedAnswers(place)
    const paragraphs = useFillParagraphs(text, answers)
    const tables = useTicketTables(tickets, answers)
    const fill = () => {
      paragraphs.fetchAndFillData()
      tables.fetchAndFillTicketData()
    }
    let isOpen = true
    let retry: ReturnType<typeof setTimeout>

    async function refresh(retryMs = FIRST_RETRY_MS) {
      // A call from outside, as when the page is shown again, drops the waiting timer, so that
      // retries don't pile up, and starts over at 5 seconds.
      clearTimeout(retry)
      if (!paragraphs.hasAny && !tickets.length) return
      const failure = await answers.load()
      // The text may have been left during the load. Going on would set a timer after leave() has
      // done its clearing, and nobody would stop it.
      if (!isOpen) return
      if (!failure) answers.flush()
      else retry = setTimeout(refresh, retryMs, Math.min(2 * retryMs, LAST_RETRY_MS))
    }
    paragraphs.initFills()
    bindChoiceScope(text, {
      onChoiceChange: scope => scope.dispatchEvent(new Event('input', { bubbles: true })), // as if it were typed
    })
    answers.show = fill
    fill() // what is still on its way since the last visit
    void refresh()
    return {
      refresh,
      flush: () => answers.flush(),
      leave() {
        isOpen = false
        answers.show = () => {}
        clearTimeout(retry)
        tables.leave()
        answers.flush()
      },
    }
  }

  function askToSignIn(event: Event) {
    if (!(event.target as Element).closest(`${BLANK}, ${CHOICE}, .ticket-btn`)) return
    event.preventDefault()
    event.stopImmediatePropagation()
    areaPorts.openLoginDialog()
  }
  function open() {
    if (!text) return
    if (userStore.isAuth) return void (exercises = openExercises(text))
    // Capturing on the text comes before the listeners of the elements inside it, so
    // stopImmediatePropagation() keeps the click from reaching the exercise.
    text.addEventListener('click', askToSignIn, true)
    bindChoiceScope(text) // for the keyboard
  }
  function close() {
    exercises?.leave()
    exercises = undefined
    text?.removeEventListener('click', askToSignIn, true)
  }

  watch(
    () => userStore.userInfo.id,
    () => {
      if (!text) return
      // Read before close(), which empties exercises.
      const hadAnswers = exercises !== undefined
      close()
      if (hadAnswers) useGlobalStore().setRefreshArticlePage(true) // they were somebody else's
      else open()
    },
  )
  useBusEvent('userKnown', () => exercises?.flush()) // a session that had expired is there again
  useWhenShownAgain(() => exercises?.refresh())

  return {
    onText(element) {
      // Has to be set before open(), because openExercises() builds the forms from this list.
      tickets = initTicketTables(element, !isPreparing)
      if (isPreparing) {
        // questions that are only there to try oneself stay open
        for (const paragraph of listParagraphs(element)) lockChoiceScopes(paragraph.element)
        bindChoiceScope(element)
        addTeacherLinks(element, tickets, place, () => queryText(route.query.semesterId))
        // Returning before text is set keeps the watcher on the user from opening exercises here.
        return
      }
      text = element
      open()
    },
    onLeave() {
      close()
      text = undefined
    },
  }
}
