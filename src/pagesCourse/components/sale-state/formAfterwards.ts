const FORM = '20010'

interface Related {
  relationType?: string
  relationId?: string
}

/** Id of the form that buyers fill in after the payment. Other pages pass "null" if there is none. */
export const formAfterwards = ({ relationType, relationId }: Related): string | undefined =>
  relationType === FORM && relationId !== 'null' ? relationId : undefined
