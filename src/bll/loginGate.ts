/**
 * What the request layer needs of the login, which itself sends requests: the login registers
 * these at start-up.
 */
export interface LoginGate {
  /** True once somebody is logged in; otherwise the login screen, or `target`, has opened. */
  autoLogin(target?: string): Promise<boolean>
  /** Logs the saved account in anew, without a screen. */
  loginSilently(): Promise<boolean>
  /** The back end takes nobody for logged in any more: the operator has to log in. */
  openLogin(): void
}

export const loginGate: LoginGate = {
  autoLogin: async () => false,
  loginSilently: async () => false,
  openLogin: () => undefined,
}

export function registerLogin(gate: LoginGate) {
  Object.assign(loginGate, gate)
}
