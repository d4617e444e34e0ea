import { productNamed } from '../support/school'

/** What pages must be told to have something to show, besides a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesCourse/pages/shopDetails/shopDetails': { id: productNamed('护考全程系统班').id },
}
