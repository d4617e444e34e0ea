/*
 * Checks that the organisation's code and record change together, starting from "north" with id
 * "7".
 */
import { beforeEach, expect, it } from 'vitest'
import { appInfo, resetOrg, setOrgCode } from './appInfo'

beforeEach(() => {
  // The code comes first, because changing it would clear the record.
  setOrgCode('north')
  appInfo.orgInfo = { id: '7' }
})

it('changing the code also clears the record, so that code and id always match', () => {
  setOrgCode('north')
  expect(appInfo.orgInfo).toEqual({ id: '7' })

  setOrgCode('south')
  expect(appInfo.orgCode).toBe('south')
  expect(appInfo.orgInfo).toEqual({})
})

it("returns to the build's own organisation", () => {
  resetOrg()
  expect(appInfo.orgCode).toBe(appInfo.defaultCode)
  expect(appInfo.orgInfo).toEqual({})
})
