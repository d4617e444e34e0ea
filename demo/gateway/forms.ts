/*
 * Serves questionnaires built from components, and also coupons and a list of recent buyers. A
 * form is looked up first, then its components are fetched by id, with separate handlers for
 * photo, title, text, options and buttons. Components are told apart by the properties they carry,
 * not by a type field. Saving answers stores them for the org and completes a task for the
 * learner.
 */
import type { FormAnswerRecord } from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import { answersIn, componentsOf, formRecord, formsOf, partOf, targetOf } from '../school/forms'
import { couponsIn, holds } from '../school/coupons'
import { completeTask } from '../school/pointTasks'
import { productOf } from '../school/products'
import { moment, now } from '../school/time'
import { buyersOf } from './mall/buyers'
import { picture } from '../static/pictures'
import { articlesOf } from './reading/articles'

/**
 * Yields the part together with its form. An id that partOf does not know ends the request with a
 * message to reopen the form.
 */
function partAsked({ query, org, fail }: Call) {
  return partOf(org, query.fromComponentId) ?? fail(0, '问卷已更新，请重新打开')
}

function formAsked({ query, org, fail }: Call) {
  const { fromId, formId } = query
  // `||` instead of `??`, so that an empty `fromId` also gives way to `formId`.
  return formsOf(org).find(({ id }) => id === (fromId || formId)) ?? fail(0, '问卷不存在或已结束')
}

/**
 * Takes the call first, so that the remaining title lookup can be handed to targetOf. Unknown
 * titles fall back to the first article, which means the org needs at least one.
 */
const articleId = (call: Call) => (title: string) =>
  articlesOf(call.org).find((article) => article.title === title)?.id ?? articlesOf(call.org)[0].id

export default gateway({
  // Unlisted forms are hidden from this list, yet formAsked still opens them by id. Without a
  // title the search text is empty and matches all titles.
  getFromPageList: ({ query, org }) =>
    paged(
      formsOf(org).filter(({ title, isUnlisted }) => !isUnlisted && title.includes(query.title ?? '')),
      query,
    ),
  getMktFromComponents: (call) => formRecord(formAsked(call)),
  getMktFromComponentsByFormId: (call) => ({ components: componentsOf(formAsked(call)) }),

  getComponentsPhoto: (call) => ({ photoUrl: partAsked(call).form.banner }),
  getComponentsTitle: (call) => {
    const { part } = partAsked(call)
    return { title: 'heading' in part ? part.heading : '' }
  },
  getComponentsText: (call) => {
    const { part } = partAsked(call)
    const title = 'line' in part ? part.line : 'text' in part ? part.text : ''
    return { id: `field-${part.id}`, title }
  },
  getOptions: (call) => {
    const { part } = partAsked(call)
    // A part that offers no choice yields an empty title and no options instead of a failure.
    const [title, options] =
      'one' in part ? [part.one, part.of] : 'many' in part ? [part.many, part.of] : ['', []]
    return { id: `field-${part.id}`, title, optionsDateList: options.map((content) => ({ content })) }
  },
  getButtons: (call) => {
    const { part } = partAsked(call)
    // Parts without articles leave their buttons to targetOf; an article part gets one button per
    // title.
    if (!('articles' in part)) return { mktComponentsButtonVOS: targetOf(call.org, part, articleId(call)) }
    return {
      title: part.title,
      mktComponentsButtonVOS: part.articles.map((title) => ({
        title,
        relationType: '1001',
        relationId: articleId(call)(title),
      })),
    }
  },

  saveStuQuestionnaire: ({ json, org, user: by, fail }) => {
    const answers = json<FormAnswerRecord[]>()
    // The first answer alone decides which form this is. An empty list has no form id and ends in
    // the failure, before anything is stored.
    const form = formsOf(org).find(({ id }) => id === answers[0]?.formId) ?? fail(0, '问卷不存在或已结束')
    // Added at the front, so the newest answers come first.
    answersIn(org).unshift({ by, answers, time: now() })
    completeTask(by, org, 'form')
    return { relationId: form.soldWith?.id }
  },

  'getCoupon/:id': ({ params, org, user, fail }) => {
    const coupon = couponsIn(org).find((one) => one.id === params.id) ?? fail(0, '优惠券已失效')
    const { id, name, discountPrice, limitPrice, startTime, endTime } = coupon
    return {
      id,
      name,
      discountPrice,
      limitPrice,
      startTime,
      endTime,
      bgImgUrl: picture('scenery', name),
      isReceived: flag(holds(user, coupon)),
    }
  },

  horseRaceLampByPage: ({ query, org, fail }) => {
    const product = productOf(org, query.productId) ?? fail(0, '商品已下架')
    // The offset falls with the position, 0, -1, -2 and so on, so later entries carry earlier
    // times.
    const people = buyersOf(org, product).map(({ photo, stuName }, at) => ({
      stuPhoto: photo,
      stuName,
      createTime: moment(-at, '10:20'),
    }))
    return paged(people, query)
  },
})
