import { couponsIn } from '../../demo/school/coupons'
import { formNamed } from '../../demo/school/forms'
import { org } from '../support/lesson'

/** The query parameters that pages need to have something to show. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesForm/pages/formDetails/formDetails': { id: formNamed(org, '急救专题密训报名表')!.id },
  '/pagesForm/pages/discount/discount': { id: couponsIn(org)[0].id },
}
