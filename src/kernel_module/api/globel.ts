import * as globel from './paths'

/**
 * The gateway's paths by name. A path that ends in "/" takes an id after it; one with {braces} takes an id in their
 * place (`replaceId`). Each is a constant of its own, so that the build writes it where it is used and the first
 * screen doesn't load all of them.
 */
export { globel }
