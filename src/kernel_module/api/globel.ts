import * as globel from './paths'

/**
 * The gateway's paths by name. If a path ends in "/" or has {braces}, `withId` fills in ids there. Each path is a
 * separate constant, so that the build can inline it and the first page doesn't load all of them.
 */
export { globel }
