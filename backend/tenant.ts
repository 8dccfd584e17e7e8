/*
 * Keeps what tenants tell about themselves, registers new ones and confirms logins on the desktop.
 * Contacts and addresses lie in maps beside the tenants, and a saved entry takes the place of the
 * default worked out from the tenant. Desktop codes are kept for each world: showing one adds it,
 * confirming it takes it away. Registration changes the world itself by adding a tenant with one
 * store and its owner.
 */
import { randomUUID } from 'node:crypto'
import { renderSVG } from 'uqr'
import { TenantType } from '../src/common/enums'
import type { Registration } from '../src/services/account'
import type { TenantAddress, TenantContact } from '../src/services/tenant'
import { ok, refuse, type Area, type Ask } from './server'
import type { Branch, Tenant, World } from './world'

/** What tenants have entered about themselves. */
const contacts = new WeakMap<Tenant, TenantContact>()
/**
 * The keys are held weakly, so an entry lasts no longer than its tenant, and the tenants of a
 * fresh world start without any.
 */
const addresses = new WeakMap<Tenant, TenantAddress>()

/**
 * Spread beneath the real address, so that the answer has every field even when nothing is known.
 */
const NO_ADDRESS = { Province: '', City: '', County: '', AreaCode: '', Address: '' }

/** All but the second tenant have told where their store is. */
export function addressOf(tenant: Tenant): TenantAddress | undefined {
  // A saved address wins for every edition. Without one, get returns undefined for morvel, which
  // is how that tenant counts as having no address.
  if (addresses.has(tenant) || tenant.edition === TenantType.morvel) return addresses.get(tenant)
  return {
    Province: '浙江省',
    City: '杭州市',
    County: '西湖区',
    AreaCode: '330106',
    Address: tenant.branches[0]?.Address ?? '',
  }
}

const contactOf = (tenant: Tenant) =>
  contacts.get(tenant) ?? { Contact: tenant.operators[0]?.name ?? '', Phone: tenant.phone }

/** Codes of desktops that wait for a login. */
const waiting = new WeakMap<World, Set<string>>()

/**
 * The set holds the bare code and only the returned text has the prefix, so ConfirmDesktopLogin
 * expects the code without it. Its delete returns true just once for a code, and a second try is
 * refused.
 */
export function showDesktopCode(world: World): string {
  const code = randomUUID()
  // Copies the earlier codes into the new set, so they stay valid when another is shown. For the
  // first code get returns undefined, which makes an empty set.
  waiting.set(world, new Set(waiting.get(world)).add(code))
  return `desktopLogin:${code}`
}

/** A page with codes to try the app's scanner on. */
function codes({ world }: Ask): Response {
  const registration = 'http://localhost/#/pages/passportLogin/passportLogin?AgentCode=HZ018'
  // Building the page adds a waiting code, so each load shows a new one.
  const html = `<!doctype html><meta charset="utf-8"><style>svg { width: 300px }</style>
    <h1>登录电脑端后台</h1>${renderSVG(showDesktopCode(world))}
    <h1>注册新商户</h1>${renderSVG(registration)}`
  return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } })
}

function register({ params, world }: Ask<Registration>) {
  const { TenantName, Contact, Phone, Password } = params
  // A phone may be bound to one operator in the whole world, so the operators of every tenant are
  // searched.
  const operators = world.tenants.flatMap((tenant) => tenant.operators)
  if (operators.some(({ bound }) => bound?.includes(Phone))) return refuse('该手机号已注册')

  // One above the highest id, which needs at least one tenant to exist. If that is 80007, the new
  // tenant gets 80008, its store 800080 and its owner 8000801.
  const id = Math.max(...world.tenants.map((tenant) => tenant.id)) + 1
  const code = String(id)
  const store: Branch = {
    Id: id * 10,
    Code: '000',
    Name: TenantName,
    Type: 'Z',
    Address: '',
    Phone,
  }
  // The owner's branch has to be the very object in branches, because cashiersOf in the tills
  // compares branches by identity.
  world.tenants.push({
    id,
    code,
    name: TenantName,
    phone: Phone,
    edition: TenantType.varsen,
    branches: [store],
    operators: [
      {
        id: id * 100 + 1,
        code: '1001',
        name: Contact,
        password: Password,
        branch: store,
        role: 'owner',
        bound: [Phone],
      },
    ],
  })
  return ok({ TenantCode: code, OperatorCode: '1001' })
}

function medal(): Response {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 181 41"><rect width="181" height="41" rx="20.5" fill="#ffe9b8"/><circle cx="21" cy="20.5" r="11" fill="#e5a11a"/><text x="42" y="27" font-size="19" fill="#8a5a00">金牌服务商</text></svg>`
  return new Response(svg, { headers: { 'content-type': 'image/svg+xml' } })
}

/**
 * The handlers rename the asking tenant to asking, as tenant is already the name of this export.
 */
export const tenant: Area = {
  calls: {
    'client/QVToolTenant/GetTenantContact': ({ tenant: asking, operator }) =>
      operator.role === 'clerk' ? refuse('您没有查看商户资料的权限') : ok(contactOf(asking)),

    'client/QVToolTenant/SaveTenantContact': ({
      tenant: asking,
      operator,
      params: { Contact, Phone },
    }: Ask<TenantContact>) => {
      if (operator.role === 'clerk') return refuse('您没有修改商户资料的权限')
      contacts.set(asking, { Contact, Phone })
      return ok()
    },

    'client/QVToolTenantAddress/GetMinTenantAddress': ({ tenant: asking }) => {
      // Status tells a known address from the empty fields: 1 if there is one, otherwise 0.
      const address = addressOf(asking)
      return ok({ ...NO_ADDRESS, ...address, Status: address ? 1 : 0 })
    },

    'client/QVToolTenantAddress/SaveTenantAddress': ({
      tenant: asking,
      params: { Province, City, County, AreaCode, Address },
    }: Ask<TenantAddress>) => {
      addresses.set(asking, { Province, City, County, AreaCode, Address })
      return ok()
    },

    'platform/api/Agent/GetAgentHonorInfo': () =>
      ok({
        Contact: '沈经理',
        Phone: '0571-86660018',
        Address: '杭州市滨江区江陵路 88 号 5 幢 1203 室',
        Level: { Name: '金牌服务商', AppletIconPath: '/backend/files/agent/gold.svg' },
      }),

    'platform/api/Account/ConfirmDesktopLogin': ({ world, params }: Ask<{ Code: string }>) =>
      waiting.get(world)?.delete(params.Code)
        ? ok()
        : refuse('二维码已失效，请刷新电脑端页面后重试'),
  },
  openCalls: {
    'codes.html': codes,
    'agent/gold.svg': medal,
    'platform/api/Tenant/Register': register,
  },
}
