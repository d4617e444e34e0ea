import * as globel from './paths'

/**
 * The gateway's paths by name. One that ends in "/" or has {braces} takes an id there: `withId`. Each is a constant of
 * its own, so that the build writes it where it is used and the first screen doesn't load all of them.
 */
export { globel }
