import { kept } from '../lib/state'
import { id } from './ids'
import { type Catalogue, catalogues } from './products/catalogue'
import type { Org } from './orgs'
import { type Teacher, teacher } from './teachers'

/** Content codes of products: how one is sold. */
export const SOLD_AS = {
  single: '2001',
  group: '2003',
  flash: '2004',
  offline: '2005',
  bargain: '2006',
  distribution: '2012',
} as const
export type SoldAs = keyof typeof SOLD_AS

export interface Product {
  id: string
  type: string
  name: string
  cover: string
  brief: string
  price: number
  originalPrice: number
  sold: number
  teachers: Teacher[]
  template: string
}

export interface Category {
  id: string
  name: string
  itemId: string
  products: Product[]
}

export interface Template {
  id: string
  name: string
  categories: Category[]
  banners: Banner[]
}

export interface Banner {
  bannerUrl: string
  relationType: string
  relationId: string
  relationUrl: string
}

export interface MallModule {
  id: string
  name: string
  templates: Template[]
}

export interface Mall {
  modules: MallModule[]
  templates: Template[]
  products: Product[]
}

export const mallOf = kept(makeMall)

export const bannerFor = (product: Product, slogan: string): Banner => ({
  bannerUrl: `/cdn/data/img/banner/${encodeURIComponent(product.template)}-${encodeURIComponent(slogan)}.png`,
  relationType: product.type,
  relationId: product.id,
  relationUrl: '',
})

function makeMall(org: Org): Mall {
  const products: Product[] = []
  const categories: Category[] = []
  const templates: Template[] = []

  const makeProduct = (
    template: string,
    [name, brief, soldAs, price, originalPrice, by]: Catalogue[string][string][string][number],
  ) => {
    const at = products.length + 1
    const product: Product = {
      id: id(`product${org.ocode}`, at),
      type: SOLD_AS[soldAs],
      name,
      cover: `/cdn/data/img/cover/${encodeURIComponent(template)}-${encodeURIComponent(name)}.png`,
      brief,
      price,
      originalPrice,
      sold: 86 + ((at * 397) % 2900),
      teachers: by.split(',').map((one) => teacher(org, one)),
      template,
    }
    products.push(product)
    return product
  }

  const modules = Object.entries(catalogues[org.ocode]).map(([moduleName, ofModule], moduleAt) => ({
    id: id(`mallModule${org.ocode}`, moduleAt + 1),
    name: moduleName,
    templates: Object.entries(ofModule).map(([templateName, ofTemplate]) => {
      const template: Template = {
        id: id(`template${org.ocode}`, templates.length + 1),
        name: templateName,
        categories: Object.entries(ofTemplate).map(([name, seeds]) => {
          const category: Category = {
            id: id(`category${org.ocode}`, categories.length + 1),
            name,
            itemId: id(`categoryItem${org.ocode}`, categories.length + 1),
            products: seeds.map((seed) => makeProduct(templateName, seed)),
          }
          categories.push(category)
          return category
        }),
        banners: [],
      }
      const shown = template.categories.flatMap((category) => category.products)
      // The first template turns several banners, the others show one still picture.
      template.banners = shown
        .slice(0, templates.length ? 1 : 3)
        .map((product) => bannerFor(product, product.name))
      templates.push(template)
      return template
    }),
  }))
  return { modules, templates, products }
}
