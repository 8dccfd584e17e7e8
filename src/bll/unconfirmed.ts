/**
 * Paths that have never met a real service: `docs/backends.md` says what to ask, and how a wrong one
 * shows. Each stands here alone.
 */
export const unconfirmed = {
  token: 'Token',
  tenant: 'platform/api/Tenant/GetTenantByCode',
  newerLogin: 'api/v1/account/login',
  olderLogin: 'qvtool/ClientQVTool/QVToolLogin',
  warehouses: 'api/v1/warehouse/query',
  boundAccount: 'platform/api/Account/GetBoundAccount',
  registration: 'platform/api/Tenant/Register',
  desktopLogin: 'platform/api/Account/ConfirmDesktopLogin',
  contact: 'client/QVToolTenant/GetTenantContact',
  savingContact: 'client/QVToolTenant/SaveTenantContact',
  savingAddress: 'client/QVToolTenantAddress/SaveTenantAddress',
  agent: 'platform/api/Agent/GetAgentHonorInfo',
  newestVersion: 'platform/api/AppVersion/GetNewest',
}
