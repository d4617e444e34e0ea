const FORM = '20010'

interface Related {
  relationType?: string
  relationId?: string
}

/** What the school asks of who has paid. Openers write "null" where there is nothing. */
export const formAfterwards = ({ relationType, relationId }: Related): string | undefined =>
  relationType === FORM && relationId !== 'null' ? relationId : undefined
