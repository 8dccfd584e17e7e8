/*
 * Plays a terminal of a given model to `terminalScanner` and collects the codes that it hands on.
 * One test sends broadcasts to several models; the other presses keys on a V8120, whose plug-in
 * gives its prepared answers in turn.
 */
import { expect, test, vi } from 'vitest'
import { terminalScanner, type Terminal } from './terminalScanner'

function listenTo(model: string) {
  const broadcasts = new Map<string, (extras: Partial<Record<string, string>>) => void>()
  const codes: string[] = []
  let press: (key: number, isDown: boolean) => void = () => undefined
  const answers = ['6901', '', '6902']
  const scan = async () => ({ msg: answers.shift() ?? '' })
  const plugin = { init: vi.fn(), scan, close: vi.fn() }
  const terminal: Terminal = {
    model,
    onBroadcast(action, heard) {
      broadcasts.set(action, heard)
      return () => broadcasts.delete(action)
    },
    onKey(heard) {
      press = heard
      return () => (press = () => undefined)
    },
    loadPlugin: (name) => (name === 'harlune-ScanV8120' ? plugin : undefined),
  }
  const stop = terminalScanner(terminal).listen((code) => codes.push(code))
  // Looks `press` up at each call, because listening and stopping replace it; the bare function
  // would still reach the old listener after a stop.
  return { broadcasts, codes, stop, press: (key: number, isDown: boolean) => press(key, isDown) }
}

test.each([
  ['L2Ks', ['com.sunmi.scanner.ACTION_DATA_CODE_RECEIVED']],
  ['R330 P2', ['com.sunmi.scanner.ACTION_DATA_CODE_RECEIVED']],
  ['POSP', ['android.scanner.scan']],
  ['V8120', []],
  ['Pixel 9', []],
])('%s hears %j', (model, actions) => {
  const { broadcasts, codes, stop } = listenTo(model)
  expect([...broadcasts.keys()]).toEqual(actions)
  // The first gives "1", since `data` goes before `result`; the second "3", since its `data` is
  // empty; the last has neither and adds no code.
  for (const extras of [{ data: '1', result: '2' }, { data: '', result: '3' }, {}]) {
    broadcasts.get(actions[0] ?? '')?.(extras)
  }
  expect(codes).toEqual(actions.length > 0 ? ['1', '3'] : [])
  stop()
  expect(broadcasts.size).toBe(0)
})

test('each press of the scan key scans once, however long it is held', async () => {
  const { codes, press, stop } = listenTo('V8120')
  const presses: [number, boolean][] = [
    [139, true],
    [139, true],
    [139, false],
    [24, true],
    [139, true],
    [139, false],
    [139, true],
  ]
  // Three of these scan: the repeat without a release and key 24 don't. The answers are "6901", an
  // empty text that is dropped, and "6902".
  for (const [key, isDown] of presses) press(key, isDown)
  stop()
  press(139, false)
  press(139, true)
  await vi.waitFor(() => expect(codes).toEqual(['6901', '6902']))
})
