/*
 * Serves the mall's shelves, the product search and a product's buyers. The app works its way down
 * from module to template to category to products, sending back an id from one answer to get the
 * next. The shelves come from mallOf, while the search goes through the school's whole product
 * list. The handlers here only read and reshape this data.
 */
import { type Call, gateway, paged } from '../lib/gateway'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import { type Product, productOf, productsOf } from '../school/products'
import { picture } from '../static/pictures'
import { buyersOf } from './mall/buyers'
import { productItem } from './mall/records'
import { mallOf } from './mall/shelves'

/**
 * Renames a product's fields for category pages. Search results use productItem instead, which has
 * other field names.
 */
const row = ({ id, type, name, cover, brief, sold, teachers, price, originalPrice }: Product) => ({
  relationId: id,
  relationType: type,
  relationName: name,
  coverImgUrl: cover,
  briefIntro: brief,
  orderNum: sold,
  teacherInfoVos: teachers.map((teacher) => ({ name: teacher.name, photo: teacher.photo })),
  price,
  originalPrice,
})

/**
 * Gives undefined for an unknown template, which the handlers turn into an empty list.
 */
const templateAsked = ({ org, query }: Call) =>
  mallOf(org).templates.find(({ id }) => id === query.templateId)

/** A product type that the app doesn't know, to test that it copes. */
const giftCard = (org: Org) => ({
  id: id(`giftCard${org.ocode}`, 1),
  type: '2020',
  name: '学习礼品卡',
  coverUrl: picture('cover', '即将上线', '学习礼品卡'),
})

export default gateway({
  // Picks id and name so that the templates nested in a module aren't sent along.
  getSubscribeAuditVoList: ({ org }) => mallOf(org).modules.map(({ id, name }) => ({ id, name })),
  getTemplateList: ({ org, query }) => {
    const { modules, templates } = mallOf(org)
    // Without a subscribeId, all templates are listed. An unknown one gives an empty list, not the
    // full one.
    const shown = query.subscribeId
      ? (modules.find(({ id }) => id === query.subscribeId)?.templates ?? [])
      : templates
    return shown.map(({ id, name }) => ({ id, name }))
  },
  getClassesBanner: (call) => templateAsked(call)?.banners ?? [],
  getClassifyList: (call) =>
    templateAsked(call)?.categories.map(({ id, name, itemId }) => ({ id, name, itemId })) ?? [],
  getClassifyRelationPage: ({ org, query }) => {
    // The request names a category but not its template, so the categories of all templates are
    // searched.
    const categories = mallOf(org).templates.flatMap((template) => template.categories)
    return paged(categories.find(({ id }) => id === query.classifyId)?.products.map(row) ?? [], query)
  },
  getClassifyRelationSearchPage: ({ org, query }) => {
    // The gift card goes through the same name filter as the products and comes last. A name of
    // only spaces is trimmed to nothing and matches everything.
    const items = [...productsOf(org).map((product) => productItem(org, product)), giftCard(org)]
    return paged(
      items.filter(({ name }) => name.includes(query.name.trim())),
      query,
    )
  },
  // Sends only photo and name, not the whole user.
  getHorseRaceLamp: ({ org, query, fail }) =>
    buyersOf(org, productOf(org, query.productId) ?? fail(0, '商品已下架')).map(({ photo, stuName }) => ({
      stuPhoto: photo,
      stuName,
    })),
})
