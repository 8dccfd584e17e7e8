/*
 * Plays the phone's end of the bridge over Node's message ports, and checks which port is taken
 * and how questions end. The bridge keeps one port for all questions, so connectPhone must resolve
 * before the first of them. Ids tie replies to questions, which are answered here in reverse
 * order.
 */
import { MessageChannel } from 'node:worker_threads'
import { expect, test, vi } from 'vitest'
import { ask, connectPhone } from './bridge'

interface Asked {
  id: number
  ask?: string
}

/** The phone's end of a port that comes in such a message. */
function offerPort(data: string, source: Window | null) {
  const { port1, port2 } = new MessageChannel()
  const heard: Asked[] = []
  port1.on('message', (message: string) => heard.push(JSON.parse(message)))
  dispatchEvent(Object.assign(new Event('message'), { data, source, ports: [port2] }))
  return { heard, reply: (reply: object) => port1.postMessage(JSON.stringify(reply)) }
}

test('only the phone itself is asked, and each question has one end', async () => {
  const model = connectPhone()
  // This port is offered first, so a bridge that took whatever came would end up with it. Its
  // source rules it out.
  const stranger = offerPort('Stranger', window)
  const phone = offerPort('L2s', null)
  expect(await model).toBe('L2s')

  const stop = new AbortController()
  const news = vi.fn()
  const ended = vi.fn()
  const sent = ask('connectedPrinter', {})
  // The expectation is attached at once, so that the rejection already has a handler when it
  // comes.
  const late = expect(ask('connectPrinter', { btAddress: '1' })).rejects.toMatchObject({
    timedOut: true,
  })
  void ask('hearBroadcasts', { action: 'scan' }, news, stop.signal).finally(ended)
  await vi.waitUntil(() => phone.heard.length === 3)
  const [first, second, third] = phone.heard.map(({ id }) => id)

  phone.reply({ id: third, news: { data: '1' } })
  phone.reply({ id: second, timedOut: true })
  phone.reply({ id: first, answer: 'text' })
  expect(await sent).toBe('text')
  await late
  expect(news).toHaveBeenCalledWith({ data: '1' })

  // The abort posts the bare id as a fourth message. The error sent after it finds nobody waiting,
  // so the promise stays open and finally never runs.
  stop.abort()
  await vi.waitUntil(() => phone.heard.length === 4)
  expect(phone.heard[3]).toEqual({ id: third })
  phone.reply({ id: third, error: 'gone' })
  expect(ended).not.toHaveBeenCalled()
  expect(stranger.heard).toEqual([])
})
