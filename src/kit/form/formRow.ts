import type { Choice } from '@/common/pickers'

/** One row of a long form, as its table tells it. */
export interface FormRow<Field extends string> {
  label: string
  /** How its input is called, where the label is only the beginning of a sentence. */
  name?: string
  /** What is entered here, by its name in the record. */
  field?: Field
  /**
   * "number" takes whole numbers and "digit" decimals; in a "price" the first key replaces the old
   * value. A "tap" row calls `tap`, such as one whose value a picker answers.
   */
  kind?: 'text' | 'number' | 'digit' | 'price' | 'list' | 'switch' | 'day' | 'time' | 'tap'
  /** Where the placeholder isn't "请输入" or "请选择" with the label. */
  placeholder?: string
  maxlength?: number
  /** Of a number among settings: the back end wants it as a text. */
  isText?: true
  /** Of a text: a phone number, which comes from a contact with blanks in it. */
  isPhone?: true
  /** The least number that is taken; 0 unless given. */
  min?: number
  /** The most decimals that are taken. */
  decimals?: number
  /** Stands behind the input. */
  unit?: string
  /** A second number on the same row, behind the words that lead to it. */
  second?: Omit<FormRow<Field>, 'second'>
  list?: Choice[]
  /** What a "tap" row shows, or a "list" row in place of the choice's name. */
  text?: string
  tap?: () => void
  /** Set for an input whose `tap` opens and closes further rows. */
  isOpen?: boolean
  /** Shown beneath. */
  note?: string
  isRequired?: boolean
  isLocked?: boolean
  /** Told at a tap on a locked row. */
  whyLocked?: string
  /** False takes the row away. */
  isShown?: boolean
}
