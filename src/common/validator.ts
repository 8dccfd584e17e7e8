export interface Failure {
  errMsg: string
  showCancel?: boolean
}

/**
 * Gets the value (of whatever type the rule declares), then the texts that follow the rule's name,
 * as in "isEqual:000", and the message last.
 */
export type Rule = (value: never, ...texts: string[]) => Failure | undefined

const PHONE = /^([0-9]{3}-[0-9]{8}|[0-9]{4}-[0-9]{7,8}|1[0-9]{10})$/

const commonRules = {
  isEmptyStr: failIf((value) => value === ''),
  isEqualNull: failIf((value) => value == null),
  isEqual: failIf((value, other) => value === other),
  isWeakEqual: failIf((value, other) => String(value) === other),
  isFalsely: failIf((value) => !value),
  isTurely: failIf(Boolean),
  isNotPhoneNumber: failIf((value) => Boolean(value) && !PHONE.test(String(value))),
}

/** Checks of a form, run in the order they were added, up to the first that fails. */
export class Validator<OwnRule extends string = never> {
  private readonly rules: Record<string, Rule>
  private readonly checks: (() => Failure | undefined)[] = []

  constructor(ownRules?: Record<OwnRule, Rule>) {
    this.rules = { ...commonRules, ...ownRules }
  }

  add(value: unknown, rule: WithTexts<OwnRule | keyof typeof commonRules>, message: string) {
    const [name = '', ...texts] = rule.split(':')
    const check = this.rules[name]
    if (!check) throw new Error(`No rule "${name}"`)
    this.checks.push(() => check(value as never, ...texts, message))
  }

  demand(isSound: unknown, message: string) {
    this.add(isSound, 'isFalsely', message)
  }

  start(): Failure | undefined {
    for (const check of this.checks) {
      const failure = check()
      if (failure) return failure
    }
    return undefined
  }
}

type WithTexts<Name extends string> = Name | `${Name}:${string}`

function failIf(isWrong: (value: unknown, text?: string) => boolean): Rule {
  return (value, ...texts) => {
    const errMsg = texts.pop() ?? ''
    return isWrong(value, texts[0]) ? { errMsg } : undefined
  }
}
