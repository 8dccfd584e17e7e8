import { computed, ref } from 'vue'

// Modals and sheets ask something, so each waits for the answer to the one before.
const questions = ref(0)
let lastQuestion: Promise<unknown> = Promise.resolve()

export function inTurn<T>(ask: () => Promise<T>): Promise<T> {
  questions.value++
  const answer = lastQuestion.then(ask).finally(() => questions.value--)
  lastQuestion = answer.catch(() => undefined)
  return answer
}

/** A question is open or waiting for its turn. */
export const isAsking = computed(() => questions.value > 0)
