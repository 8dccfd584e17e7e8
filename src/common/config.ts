import { RootType, TenantType } from './enums'
import { decrpyt } from './scramble'
import { session } from './session'

interface EditionHosts {
  business: string
  /** The services of the newer back end that all its editions have in common. */
  common: string
}

type HostedEdition = Exclude<keyof typeof TenantType, 'fd' | 'fennic'>

/** What a build is given: see `settings/`. The build names whatever is missing. */
export interface Settings {
  hosts: Record<HostedEdition, EditionHosts>
  services: Record<
    | 'report'
    | 'quadenProReport'
    | 'platform'
    | 'platform2'
    | 'passport'
    | 'passport2'
    | 'offAccount',
    string
  >
  /** Ways to reach the hosts; the mark of the chosen one replaces "{route}" in an address. */
  networkRoutes: { name: string; mark: string }[]
  /** Scrambled, as are the other keys. */
  signingKey: string
  /** 16 letters, for AES-128: encrypts the code by which an operator authorizes. */
  authorizationKey: string
  /** The service behind the first maker's printers, and the account there. */
  cloudPrinterUrl: string
  cloudPrinterUser: string
  cloudPrinterKey: string
  offAccountCredential: string
  /** Tenant codes that app stores test with; they see no photo, voice or AI entries. */
  reviewAccounts: string[]
  printHttpLog: boolean
  /** Pages of the user agreement and the privacy policy. */
  agreements: { user: string; privacy: string }
  /** The app's entry in the public registry of web services. */
  filing: { number: string; url: string }
  /** The maker's mini program where faults are reported. */
  repairProgram: { appId: string; path: string }
  /** How the addresses of goods' pictures begin. */
  goodsPictures: string
  /** Addresses of the adverts' pictures, which change without a new version of the app. */
  pictures: Record<'advert' | 'aiAdvert' | 'memberTraffic' | 'mallTraffic' | 'loanPoster', string>
  /** The address of the web edition, to which the links lead that an installed app shares. */
  webEdition: string
  /** Filled into the login screen of development builds. */
  demoLogin?: { tenantCode: string; operatorCode: string; password: string }
}

export const settings: Settings = BUILD_SETTINGS
export const appVersion: string = BUILD_VERSION
export const appName = 'Velmo管家'

/** The keys in plain text, from `decodeConfig` at launch on. */
export const keys = { signingKey: '', authorizationKey: '', XPYUN_USER_KEY: '' }

export function decodeConfig() {
  keys.signingKey = decrpyt(settings.signingKey)
  keys.authorizationKey = decrpyt(settings.authorizationKey)
  keys.XPYUN_USER_KEY = decrpyt(settings.cloudPrinterKey)
}

/** Milliseconds that a request may take. */
export const REQUEST_TIMEOUT = 60_000
export const UPLOAD_TIMEOUT = 120_000

/** The root type of an edition; one without hosts of its own uses those of varsen. */
export function getHostType(edition: number | string | undefined): RootType {
  const number = Number(edition)
  if (number === TenantType.rt || number === TenantType.fennic) return RootType.rt
  const known = Object.values(TenantType).find((type) => type === number)
  return known && known !== TenantType.fd ? known : RootType.varsen
}

/** The address in front of a call's path, for a root type or else for the session's edition. */
export function getHost(rootType?: RootType, useCommonApi = false): string {
  const { hosts, services } = settings
  const edition = getHostType(session.tenantType)
  switch (rootType) {
    case RootType.self:
      return ''
    case RootType.platform:
      return services.platform
    case RootType.platform2:
      return services.platform2
    case RootType.passport:
      return services.passport
    case RootType.offAccount:
      return services.offAccount
    case RootType.varsenReport:
      return services.report
    case RootType.rtReport:
      return hosts.rt.business
    case RootType.report:
      if (edition === RootType.rt) return hosts.rt.business
      return edition === RootType.quadenPro ? services.quadenProReport : services.report
    default:
      return hosts[hostedEdition(rootType ?? edition)][useCommonApi ? 'common' : 'business']
  }
}

function hostedEdition(rootType: RootType): HostedEdition {
  const type = getHostType(rootType)
  const names = Object.keys(settings.hosts) as HostedEdition[]
  return names.find((name) => TenantType[name] === type) ?? 'varsen'
}

/** Whether a business host, as a shared document names it, is one of the quaden family's. */
export function isQuadenByHost(host: string): boolean {
  const { quaden, pb, quadenPro } = settings.hosts
  return [quaden, pb, quadenPro].some(({ business }) => business === host)
}
