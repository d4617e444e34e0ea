/*
 * Builds the mall page of one school from the catalogue stored under its ocode. Each category name
 * in a template becomes a shelf with the matching products, and the filled shelves then supply the
 * template's banners. The result carries the templates twice, nested in their modules and as one
 * flat list of the same objects.
 */
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { catalogues, type Product, productsOf } from '../../school/products'
import { picture } from '../../static/pictures'

export interface Banner {
  bannerUrl: string
  relationType: string
  relationId: string
  relationUrl: string
}

export const bannerFor = ({ id: relationId, type, template }: Product, slogan: string): Banner => ({
  bannerUrl: picture('banner', template, slogan),
  relationType: type,
  relationId,
  relationUrl: '',
})

/** The mall's structure: modules contain templates, and these contain categories. */
export const mallOf = kept((org: Org) => {
  // Both counters run across all modules, so numbering never restarts within a school. The first
  // template raises rows to 1 before its banners are cut and gets up to three; later ones get at
  // most one.
  let categories = 0
  let rows = 0
  const modules = catalogues[org.ocode].map((module, at) => ({
    id: id(`mallModule${org.ocode}`, at + 1),
    name: module.name,
    templates: module.templates.map((template) => {
      const shelves = Object.keys(template.categories).map((name) => ({
        id: id(`category${org.ocode}`, ++categories),
        name,
        itemId: id(`categoryItem${org.ocode}`, categories),
        products: productsOf(org).filter(
          (product) => product.template === template.name && product.category === name,
        ),
      }))
      const shown = shelves.flatMap((shelf) => shelf.products)
      return {
        id: id(`template${org.ocode}`, ++rows),
        name: template.name,
        board: template.board,
        categories: shelves,
        // Several banners for the first one, a single one for the others.
        banners: shown.slice(0, rows > 1 ? 1 : 3).map((product) => bannerFor(product, product.name)),
      }
    }),
  }))
  return { modules, templates: modules.flatMap(({ templates }) => templates) }
})
