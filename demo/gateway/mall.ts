import { type Call, gateway, paged } from '../lib/gateway'
import { type Product, productOf } from '../school/products'
import { buyersOf } from './mall/buyers'
import { mallOf } from './mall/shelves'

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

const templateAsked = ({ org, query }: Call) =>
  mallOf(org).templates.find(({ id }) => id === query.templateId)

export default gateway({
  getSubscribeAuditVoList: ({ org }) => mallOf(org).modules.map(({ id, name }) => ({ id, name })),
  getTemplateList: ({ org, query }) => {
    const { modules, templates } = mallOf(org)
    const shown = query.subscribeId
      ? (modules.find(({ id }) => id === query.subscribeId)?.templates ?? [])
      : templates
    return shown.map(({ id, name }) => ({ id, name }))
  },
  getClassesBanner: (call) => templateAsked(call)?.banners ?? [],
  getClassifyList: (call) =>
    templateAsked(call)?.categories.map(({ id, name, itemId }) => ({ id, name, itemId })) ?? [],
  getClassifyRelationPage: ({ org, query }) => {
    const categories = mallOf(org).templates.flatMap((template) => template.categories)
    return paged(categories.find(({ id }) => id === query.classifyId)?.products.map(row) ?? [], query)
  },
  getHorseRaceLamp: ({ org, query, fail }) =>
    buyersOf(org, productOf(org, query.productId) ?? fail(0, '商品已下架')).map(({ photo, stuName }) => ({
      stuPhoto: photo,
      stuName,
    })),
})
