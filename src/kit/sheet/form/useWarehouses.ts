import { ref, watch, type Ref } from 'vue'
import { getBranchWarehouse } from '@/bll/branch'
import type { Choice } from '@/common/pickers'
import type { WarehouseRecord } from '@/common/records'

/** The warehouses of a branch. Another branch chooses its default one. */
export function useWarehouses(branchId: () => Choice['Id'], chosen: Ref<Choice>) {
  const warehouses = ref<WarehouseRecord[]>([])

  async function load(id: Choice['Id']) {
    chosen.value = { Id: 0, Name: '' }
    warehouses.value = []
    // The request layer has told of an exception.
    const found = await getBranchWarehouse(Number(id)).catch(() => undefined)
    if (!found || id !== branchId()) return
    chosen.value = found.warehouse
    warehouses.value = found.warehouseList
  }
  watch(branchId, load, { immediate: true })

  return warehouses
}
