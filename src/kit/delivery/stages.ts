import type { Component } from 'vue'
import type { ResponseEnvelope } from '@/common/records'
import type { PageQuery } from '@/common/usePagedList'
import type { Days } from '@/components/com-order-query/conditions'
import type { DistributionRow } from '@/services/distributionCalls'

/** A stage that goods reach on their way between two branches: a tab of a list. */
export interface Stage {
  name: string
  icon: Component
  /** What is left to do with its documents: "拣货". */
  task?: string
  emptyText: string
  load(query: StageQuery): Promise<(ResponseEnvelope & { rows: DistributionRow[] }) | undefined>
  /** Where the back end's pages also hold documents of other stages. */
  holds?(row: DistributionRow): boolean
  /** A branch has asked for the goods. */
  isAsked?: true
  tellsMaker?: true
  /** Where the days are chosen by which its documents are found. */
  query?: string
  /** Where a document begins that nobody has asked for. */
  form?: string
  open?(row: DistributionRow): void
  /** In place of opening it, a document is taken on to the next stage. */
  advance?: Advance
}

interface Advance {
  /** "确定将该要货单从待配送状态变成待拣货状态吗？" */
  question: string
  /** Resolves with true once it is there. */
  run(row: DistributionRow): Promise<boolean>
}

export interface StageQuery extends PageQuery, Partial<Days> {
  /** A part of the document's number, without dashes. */
  number: string
}
