import { beforeEach, expect, it } from 'vitest'
import { appInfo, resetOrg, setOrgCode } from './appInfo'

beforeEach(() => {
  setOrgCode('north')
  appInfo.orgInfo = { id: '7' }
})

it("forgets the organisation's record with its code, so that code and id always name the same one", () => {
  setOrgCode('north')
  expect(appInfo.orgInfo).toEqual({ id: '7' })

  setOrgCode('south')
  expect(appInfo.orgCode).toBe('south')
  expect(appInfo.orgInfo).toEqual({})
})

it("goes back to the build's own organisation", () => {
  resetOrg()
  expect(appInfo.orgCode).toBe(appInfo.defaultCode)
  expect(appInfo.orgInfo).toEqual({})
})
