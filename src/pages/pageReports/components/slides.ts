import type { Component } from 'vue'
import type { Slice } from '@/kit/chart/chart'

/** A text with figures in it, which stand out. */
export interface Line {
  texts: readonly string[]
  figures: string[]
  /** What the slide is about. */
  isLarge?: boolean
}

/** tell`其中${12}个` is a line with one figure. */
export const tell = (texts: TemplateStringsArray, ...figures: (string | number)[]): Line => ({
  texts,
  figures: figures.map(String),
})

export const tellLarge = (...line: Parameters<typeof tell>): Line => ({
  ...tell(...line),
  isLarge: true,
})

/** One part of a story, as high as the screen. */
export interface Slide {
  colour: keyof typeof colours
  icon?: Component
  lines?: Line[]
  /** The best ones, in their order. */
  ranking?: Slice[]
  /** Shares of a whole. */
  bars?: Slice[]
  pie?: { name?: string; parts: Slice[] }
  /** By the month. */
  curves?: { name: string; months: Slice[]; text: (value: number) => string }[]
  /** Stand below all that. */
  closing?: Line[]
  /** Leads on to the next slide, unless it has something else to do. */
  button?: { text: string; tap?: () => void }
  /** What it tells hasn't come, or can't be had until it is asked for again. */
  wait?: { hasFailed: boolean; retry: () => void }
}

/** From the top of a slide to its foot; white texts can be read on all of them. */
export const colours = {
  violet: ['#7646ea', '#4526a8'],
  gold: ['#b8600b', '#8a3208'],
  green: ['#12805c', '#075a4c'],
  blue: ['#2c6fd6', '#1c3f9a'],
  rose: ['#cc3f73', '#8c1f5e'],
  slate: ['#5d6a84', '#333e57'],
} as const
