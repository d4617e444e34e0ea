import { REG_TYPE } from '@/kernel_module/common/baseInfo'

interface Related {
  relationType?: string
  relationId?: string
}

/** Id of the form that buyers fill in after the payment. Other pages pass "null" if there is none. */
export const formAfterwards = ({ relationType, relationId }: Related): string | undefined =>
  Number(relationType) === REG_TYPE.form && relationId !== 'null' ? relationId : undefined
