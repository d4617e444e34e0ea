const FORM = '20010'

/** What the school asks of who has paid. Openers write "null" where there is nothing. */
export const formAfterwards = ({ relationType, relationId }: Record<string, string>): string | undefined =>
  relationType === FORM && relationId !== 'null' ? relationId : undefined
