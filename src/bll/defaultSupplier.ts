import { CacheType } from '@/common/enums'
import { getCacheSycn, setCacheSycn } from '@/common/newCache'
import { session } from '@/common/session'

type Supplier = NonNullable<typeof session.defalutSuplier>

const DEFAULT_CODE = '000'

const store = () => ({ id: `defalutSuplier_${session.tenantId}`, type: CacheType.login })

/** The supplier that purchase documents begin with. */
export function getDefalutSupplier(): Supplier | undefined {
  const { id, type } = store()
  return session.defalutSuplier ?? getCacheSycn(id, type)
}

/** Finds the default supplier among those that were loaded, unless it is known already. */
export function setDefalutSupplier(suppliers: Supplier[]) {
  if (session.defalutSuplier) return
  const supplier = getDefalutSupplier() ?? suppliers.find(({ Code }) => Code === DEFAULT_CODE)
  if (!supplier) return
  session.defalutSuplier = supplier
  setCacheSycn({ ...store(), value: supplier })
}
