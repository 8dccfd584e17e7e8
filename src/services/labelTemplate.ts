import { call } from '@/bll/call'
import type { LabelViewConfig } from '@/common/labelTemplate'
import type { ResponseEnvelope } from '@/common/records'
import { toLowerCase } from '@/common/text'

interface Row {
  LabelId: string
  LabelName: string
  LabelContent: LabelViewConfig
}

/** A template as the back end keeps it. */
export const rowOf = (template: LabelViewConfig): Row => ({
  LabelId: template.id,
  LabelName: template.name,
  LabelContent: template,
})

/** The tenant's templates. */
export const getHttpLabelConfig = call<void, Row[]>({
  name: '获取标签模板信息',
  key: 'getHttpLabelConfig',
  older: 'qvtool/labeltemplate/Get',
  cacheTime: 10,
  answer: withSmallLetters,
})

export const addHttpLabelConfig = call<{ Templates: Row[] }>({
  name: '新增标签模板信息',
  key: 'addHttpLabelConfig',
  older: 'qvtool/labeltemplate/Add',
  writes: true,
})

export const editHttpLabelConfig = call<Omit<Row, 'LabelId'> & { Id: string }>({
  name: '编辑标签模板信息',
  key: 'editHttpLabelConfig',
  older: 'qvtool/labeltemplate/Edit',
  writes: true,
})

export const deleteHttpLabelConfig = call<{ Id: string }>({
  name: '删除标签模板信息',
  key: 'deleteHttpLabelConfig',
  older: 'qvtool/labeltemplate/Delete',
  writes: true,
})

/** The back end writes the names of all fields with a capital. */
function withSmallLetters(reply: ResponseEnvelope<Row[]>) {
  // Of a template without its content nothing can be shown or printed.
  const rows = (reply.Data ?? []).filter(({ LabelContent }) => LabelContent)
  for (const { LabelContent } of rows) {
    const template = toLowerCase(LabelContent)
    template.data = (template.data ?? []).map((element) => toLowerCase(element))
  }
  return { ...reply, Data: rows }
}
