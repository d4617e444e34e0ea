/** The slides and the description on a product's page. */
import type { BannerSlide } from '../../../src/kernel_module/api/paths'
import { lessonsOf, planOfProduct } from '../../school/classes'
import type { Org } from '../../school/orgs'
import type { Product } from '../../school/products'
import { picture } from '../../static/pictures'

/**
 * The type is a string for pictures but a number in `film`, so code that compares it has to cope
 * with both.
 */
const still = (imgUrl: string): BannerSlide => ({ type: '2007', imgUrl })
const film = (videoId: string): BannerSlide => ({
  type: 2008,
  videoId,
  videoUrl: `/cdn/data/video/${videoId}.mp4`,
})

/** Slides of these products. Others only show their cover. */
const slides: Record<string, (product: Product) => BannerSlide[]> = {
  // Shows only the first teacher, and needs the product to have at least one.
  护考全程系统班: ({ name, template, teachers: [{ sex, name: teacher }] }) => [
    still(picture('classroom', sex, 'teacher', teacher)),
    film('course-tour'),
    still(picture('banner', template, '从零基础到进考场')),
    still(picture('poster', name)),
    still(picture('article', '自习室的晚上')),
  ],
  易混知识点辨析: ({ template }) => [
    film('difference'),
    still(picture('banner', template, '200 组概念比一比')),
  ],
  临床操作体验日: () => [still(picture('scenery', '病房的早晨')), still(picture('article', '一双干净的手'))],
}

/**
 * The product's name is the key, so a renamed product loses its slides and gets an empty list.
 */
export const slidesOf = (product: Product) => slides[product.name]?.(product) ?? []

/**
 * The texts go in as HTML, which is why they can contain tags such as `<b>`.
 */
const paragraphs = (texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('')
const wide = (address: string) => `<p><img src="${address}" style="width:1200px" /></p>`

/** HTML as editors write it, with pictures of all shapes and a script that the app must not run. */
export function descriptionOf(org: Org, product: Product): string {
  const { name, brief, template, teachers } = product
  const subjects = planOfProduct(org, product)?.subjects ?? []
  // Names at most eight lessons. A product without a class has none, and then the heading for them
  // is left out too.
  const topics = lessonsOf(subjects).slice(0, 8)
  const people = teachers.map(
    ({ name: teacher, position, sex }) =>
      `<h3>${teacher} · ${position}</h3>${wide(picture('classroom', sex, 'teacher', teacher))}`,
  )
  // If the script ever ran, the page's title would change to the product's name, which makes the
  // mistake easy to notice. The name goes into a quoted string there, so it must not contain a
  // single quote.
  return `<section style="font-size:15px"><h2>${brief}</h2>
${paragraphs(['每一节都从一个真实的场景开始：先看发生了什么，再想该怎么做，最后才翻书。', '学完一节有五道题，错的会在三天后再问你一次。'])}
${wide(picture('banner', template, '先看再想再翻书'))}
${topics.length ? `<h3>你会学到</h3><ul>${topics.map((lesson) => `<li>${lesson.name}</li>`).join('')}</ul>` : ''}
<h3>和谁一起</h3>${people.join('')}
${wide(picture('poster', template))}
<h3>常见问题</h3>
${paragraphs(['<b>没赶上直播怎么办？</b>第二天早上八点前回放就在原来的位置。', '<b>能学多久？</b>到你考完为止；没过，下一年接着学。', '<b>怎么开始？</b>联系你的学服老师领取激活码，填进去就能听。'])}
</section><script>document.title = '${name}'</script>`
}
