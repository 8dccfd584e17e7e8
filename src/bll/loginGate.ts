/**
 * What the request layer needs of the login, which itself sends requests: the login registers
 * these at start-up.
 */
export interface LoginGate {
  /** True once somebody is logged in, if need be on the login screen. */
  autoLogin(): Promise<boolean>
  /**
   * The back end has refused the login on this token. True once the same operator is logged in
   * again; rejects when the back end can't be reached.
   */
  renewLogin(refused: string, isElsewhere: boolean): Promise<boolean>
}

export const loginGate: LoginGate = {
  autoLogin: async () => false,
  renewLogin: async () => false,
}

export function registerLogin(gate: LoginGate) {
  Object.assign(loginGate, gate)
}
