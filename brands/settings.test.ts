// @vitest-environment node
import { describe, expect, it } from 'vitest'
import { buildSettings } from './settings'

/**
 * Has a valid value for each required setting and none for the optional ones, so a test can spoil
 * or add a single setting and know that nothing else causes the result.
 */
const given = {
  APP_GATEWAY: 'https://gateway.school.test',
  APP_STATIC_HOST: 'https://static.school.test',
  APP_BUCKET: 'https://bucket.school.test',
  APP_H5_SITE: 'https://h5.school.test',
  APP_WECHAT_SITE: 'https://wx.school.test',
  APP_WEB_HOST: 'https://www.school.test',
  APP_CLIENT_CREDENTIAL: 'app:secret',
  APP_MAP_KEY: 'key',
  APP_CHAT_SALT: '{salt}',
  APP_WECHAT_APP_ID: 'wx1',
  APP_OFFICIAL_ARTICLE: 'https://article.school.test/1',
}

/** A brand's `settings.local` that ends with this line. */
const fileWith = (line: string) =>
  [...Object.entries(given).map(([name, value]) => `${name}="${value}"`), line].join('\n')

describe('the settings of a build', () => {
  it('are required for a release, but not for a demonstration', () => {
    // The empty object replaces `process.env`, so variables of the machine that runs the test
    // can't fill the gaps. The pattern also relies on the order of `needs`, in which the gateway
    // comes before the WeChat AppID.
    expect(() => buildSettings('production', 'north', {})).toThrow(/APP_GATEWAY.*APP_WECHAT_APP_ID/)
    expect(buildSettings('demonstration', 'north', {}).clientCredential).toContain('demo')
  })

  it('contain no values of the demonstration in a release', () => {
    const settings = buildSettings('production', 'north', given)
    // An optional setting that nobody sets is an empty string, not `undefined`.
    expect(settings).toMatchObject({ gateway: given.APP_GATEWAY, mapKey: 'key', homeTabs: '' })
    // Modes other than production ignore the given environment, so this value comes from the
    // demo's file.
    expect(buildSettings('development', 'north', given).gateway).toBe('/')
  })

  it('are named if a release lacks them', () => {
    // An empty value counts as missing. The colon directly after the name shows that no other
    // setting is reported.
    expect(() => buildSettings('production', 'north', { ...given, APP_CHAT_SALT: '' })).toThrow(
      'A release of north needs APP_CHAT_SALT:',
    )
  })

  // Each line comes last in the file and so overrides the valid value above it. `ab#cd` would be
  // read as `ab`, which is a valid text, so that fault is found in the raw file instead.
  it.each([
    ['APP_GATEWAY=http://gateway.school.test', 'APP_GATEWAY has to begin with https://'],
    ['APP_GATEWAY=gateway.school.test', 'APP_GATEWAY has to begin with https://'],
    ['APP_GATEWAY=https://', 'APP_GATEWAY has to begin with https://'],
    ['APP_GATEWAY=https://https://gateway.school.test', 'APP_GATEWAY has to begin with https://'],
    ['APP_SOCKET_HOST=wss:///', 'APP_SOCKET_HOST has to begin with wss://'],
    ['APP_SOCKET_HOST=https://ws.school.test', 'APP_SOCKET_HOST has to begin with wss://'],
    ['APP_UNIVERSAL_LINK=/app/', 'APP_UNIVERSAL_LINK has to look like https://'],
    ['APP_SOCKETHOST=wss://ws.school.test', 'APP_SOCKETHOST is no setting'],
    ['APP_CHAT_SALT=ab#cd', 'APP_CHAT_SALT has a "#"'],
    ['APP_HOME_TABS=home, course', 'APP_HOME_TABS can list home,'],
    ['APP_HOME_TABS=home,courses', 'APP_HOME_TABS can list home,'],
  ])("can't be %s", (line, reason) => {
    // The environment has to be empty here, because its values take precedence over the file's.
    expect(() => buildSettings('production', 'north', {}, fileWith(line))).toThrow(reason)
  })

  it("don't include the build server's own variables", () => {
    expect(buildSettings('production', 'north', { ...given, APP_ENV: 'production' }).mapKey).toBe('key')
  })

  // A "#" is fine inside quotes or after a space, where it begins a comment.
  it.each([
    ['APP_CHAT_SALT="ab#cd" # the gateway has the same', { chatSalt: 'ab#cd' }],
    ['APP_MAP_KEY=key # see issue #7', { mapKey: 'key' }],
    ['APP_HOME_TABS=learn,user', { homeTabs: 'learn,user' }],
    ['APP_GATEWAY=http://localhost:5180', { gateway: 'http://localhost:5180' }],
    ['APP_GATEWAY=https://school.test:8443/app/', { gateway: 'https://school.test:8443/app/' }],
    ['APP_MAP_SERVICE=/map', { mapService: '/map' }],
  ])('can be %s', (line, settings) => {
    expect(buildSettings('production', 'north', {}, fileWith(line))).toMatchObject(settings)
  })
})
