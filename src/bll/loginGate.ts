/**
 * What the request layer needs of the login, which itself sends requests: the login registers
 * these at start-up.
 */
export interface LoginGate {
  /** True once somebody is logged in, if need be on the login screen. */
  autoLogin(): Promise<boolean>
  /**
   * The back end has refused the login on this token. Tells whether the same operator is logged in
   * again; rejects when the back end can't be reached. With `isQuiet` nobody is asked.
   */
  renewLogin(refused: string, isElsewhere: boolean, isQuiet?: boolean): Promise<Renewal>
  /**
   * True until the operator does something after logging in by hand: whatever goes out meanwhile was
   * begun before, and may have been done elsewhere since.
   */
  isResuming(): boolean
}

/** "asked" by the operator, who may have been away for long and has done other things since. */
export type Renewal = 'silent' | 'asked' | false

export const loginGate: LoginGate = {
  autoLogin: async () => false,
  renewLogin: async () => false,
  isResuming: () => false,
}

export const TOKEN_EXPIRED = 103
const LOGIN_EXPIRED = new Set([TOKEN_EXPIRED, 106, 2])
const LOGGED_IN_ELSEWHERE = 108

/**
 * Renews the login if this is how a back end refuses one that was sent with the token. Tells how
 * it went; nothing where the code says something else.
 */
export async function renewRefused(
  code: unknown,
  token: string,
  isQuiet = false,
): Promise<Renewal | undefined> {
  const isElsewhere = code === LOGGED_IN_ELSEWHERE
  if (!isElsewhere && !LOGIN_EXPIRED.has(Number(code))) return undefined
  return loginGate.renewLogin(token, isElsewhere, isQuiet)
}

export function registerLogin(gate: LoginGate) {
  Object.assign(loginGate, gate)
}
