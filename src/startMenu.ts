import { handleAIAdviser, handleAICustomer } from './bll/aiEntries'
import { toFixService } from './bll/fixService'
import { registerMenuActions } from './pagebm/authority'

// What an operator uses after the login. It loads beside the first screen, not before it.
registerMenuActions({ handleAIAdviser, handleAICustomer, toFixService })

export { admitOperator } from './kit/admission'
export { loadAhead, loadOperatorData } from './kit/home/operatorData'
export { menuNameOf } from './pagebm/authority'
