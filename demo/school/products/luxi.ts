/*
 * Lists the products of the school luxi, sorted into one module, two templates and their
 * categories, for productsOf to turn into full products.
 */
import type { ModuleSeed } from './seeds'

/**
 * Both templates use the same board, so their products differ in template but not in field of
 * study. The flash sale asks 39 instead of 99, from today until two days later.
 */
export const luxi: ModuleSeed[] = [
  {
    name: '营养与健康',
    templates: [
      {
        name: '公共营养',
        board: '公共营养',
        categories: {
          热门课程: [
            {
              name: '公共营养师周末班',
              brief: '厨房里的营养课，学完就能做',
              soldAs: 'single',
              price: 1180,
              originalPrice: 1480,
              teachers: ['陶青禾'],
              lessons: ['先认识一颗白菜', '油和盐的分寸', '五个人的一桌饭', '学校食堂一周菜单'],
            },
            {
              name: '控糖食谱二十一天',
              brief: '每天三餐照着做',
              soldAs: 'flash',
              price: 39,
              originalPrice: 99,
              teachers: ['陶青禾'],
              lessons: ['第一周：换主食', '第二周：调顺序', '第三周：自己配'],
            },
          ],
        },
      },
      {
        name: '健康管理',
        board: '公共营养',
        categories: {
          热门课程: [
            {
              name: '健康管理师直播班',
              brief: '真实随访案例带教',
              soldAs: 'single',
              price: 1380,
              originalPrice: 1680,
              teachers: ['白露生'],
              lessons: ['体检单上的箭头', '一通随访电话', '三个月后的变化'],
            },
          ],
        },
      },
    ],
  },
]
