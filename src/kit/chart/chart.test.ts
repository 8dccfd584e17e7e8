/*
 * Checks the arithmetic of the charts, and what the two widgets draw from it. Pure functions are
 * compared by their results, widgets by the widths, points and texts found in the page. Losses and
 * empty values get cases of their own, as they upset shares and scales.
 */
import { expect, test } from 'vitest'
import { showWidget, textsOf } from '@/components2/shared/testing'
import BarList from './BarList.vue'
import { boundsOf, largestOf } from './chart'
import CurveChart from './CurveChart.vue'

test('the nine largest parts stand beside all others; what was lost has no part', () => {
  // The values run from -1 to 10, each one less than its name, and 1.5 joins them. The nine
  // largest are 10 to 2; the rest, 1.5 + 1 + 0 - 1, makes 1.5.
  const parts = Array.from({ length: 12 }, (_, index) => ({ name: `${index}`, value: index - 1 }))
  parts.push({ name: '12', value: 1.5 })
  const shown = largestOf(parts)
  expect(shown.map(({ name }) => name).join(' ')).toBe('11 10 9 8 7 6 5 4 3 其他')
  expect(shown.at(-1)?.value).toBe(1.5)
})

test.each([
  [[12, 87], 0, 90],
  [[-30, 120], -50, 150],
  [[0, 0], 0, 0.5],
])('%j is drawn from %d to %d', (values, low, high) => {
  // For 12 and 87 the span from 0 is 87 and the step 5, so 87 goes up to 90. With zeros alone the
  // upper bound becomes one step, 0.5, so that the scale has a height.
  expect(boundsOf(values)).toEqual([low, high])
})

test.each([
  [
    [150, 100, -50],
    ['75%', '50%', '25%'],
  ],
  // Losses lower the total; no bar is longer than its track.
  [
    [150, -50],
    ['100%', '50%'],
  ],
  [
    [50, -60],
    ['0%', '0%'],
  ],
])('of %j each has a bar of its share', (values, widths) => {
  // 150, 100 and -50 total 200, and the loss gets a bar by its size: 50 of 200 is 25%. In the last
  // case the total is below 0, and no bar has a length.
  showWidget(BarList, { bars: values.map((value) => ({ name: '', value })) })
  const bars = [...document.querySelectorAll<HTMLElement>('i > i')]
  expect(bars.map(({ style }) => style.width)).toEqual(widths)
})

test.each([
  [
    ['昨天', '今天'],
    ['0,50 100,0', '0,0 100,50'],
  ],
  // A single day is no curve, but it has its value.
  [['今天'], ['40,100 40,50', '60,100 60,0']],
])('the values of %j can be seen', (places, drawn) => {
  const curves = [
    { name: '线上', values: [50, 100].slice(0, places.length) },
    { name: '线下', values: [100, 50].slice(0, places.length) },
  ]
  showWidget(CurveChart, { places, curves })
  const lines = [...document.querySelectorAll('polyline')]
  // Heights count from the top, so on a scale from 0 to 100 the value 100 lies at 0. A single day
  // gives each curve an upright stroke instead.
  expect(lines.map((line) => line.getAttribute('points'))).toEqual(drawn)
})

test('a curve with losses tells how deep its scale reaches', () => {
  showWidget(CurveChart, { places: ['1', '2'], curves: [{ name: '', values: [-30, 120] }] })
  expect(textsOf('.bounds span')).toEqual(['150.00', '-50.00', '1', '2'])
})
