/*
 * Redeems course codes, which open a plan class, open a package of classes to choose from, or
 * extend a class. The handlers first pass the request through one check that the code exists, is
 * of a fitting kind and is unused. Those that add the learner to a class then share one step that
 * joins first and uses up the code last, so a failed request leaves the code valid. Looking up a
 * code changes nothing.
 */
import { type Call, gateway, raw } from '../lib/gateway'
import { joinPlan, type PlanClass } from '../school/classes'
import { codesOf, extendedBy, packages, planNamed, type CourseCode } from '../school/courseCodes'

/** The terms are different for each printing of the cards. */
const PRINTING = '2026春&秋'

/**
 * `kinds` lists what the calling handler accepts. A code of another kind gets the same message as
 * an unknown one.
 */
function codeAsked({ org, body, fail }: Call, ...kinds: CourseCode['kind'][]): CourseCode {
  const code = codesOf(org).find((one) => one.code === body.planclassesCode)
  if (!code || !kinds.includes(code.kind)) return fail(0, '课程码无效，请核对后重新输入')
  if (code.isUsed) return fail(0, '该课程码已被使用')
  return code
}

const named = ({ id, name }: PlanClass) => ({ planclassesId: id, planclassesName: name })

/** Adds the learner to the plan class and uses up the code. */
function join({ user, fail }: Call, code: CourseCode, plan: PlanClass | undefined) {
  // Must come before the code is marked, so that a code whose class can't be found isn't lost.
  if (!plan) return fail(0, '班级不存在')
  joinPlan(plan, user)
  code.isUsed = true
  return named(plan)
}

function packagePlans({ org, body, fail }: Call): PlanClass[] {
  const chosen = packages.flatMap(({ list }) => list).find(({ suitId }) => suitId === body.suitId)
  if (!chosen) return fail(0, '请选择套餐')
  // Names without a plan class in this org are dropped, so the list can be shorter than `opens`,
  // or empty.
  return chosen.opens.map((name) => planNamed(org, name)).filter((plan) => plan !== undefined)
}

export default gateway({
  CHECKPLANCLASSESCODE: (call) => {
    const { kind, opens, code } = codeAsked(call, 'class', 'package')
    if (kind === 'package') {
      // The address must carry the printing, since the route below refuses any other value.
      // Unencoded, the & in '2026春&秋' would end the parameter, and only '2026春' would arrive.
      return {
        type: '1',
        hash: { weburl: `/cdn/data/suit/${code}?printing=${encodeURIComponent(PRINTING)}` },
      }
    }
    const plan = planNamed(call.org, opens)
    return { type: '2', list: plan ? [named(plan)] : [] }
  },
  JIONPLANCLASSES: (call) => {
    const code = codeAsked(call, 'class')
    return join(call, code, planNamed(call.org, code.opens))
  },
  // Arguments run in order, so a bad code is reported before a missing package. An empty package
  // gives undefined, which `join` refuses.
  BINDSUITGROUP: (call) => join(call, codeAsked(call, 'package'), packagePlans(call)[0]),
  CHECKTEACHERFUNPLANCLASSESCODE: (call) => {
    const code = codeAsked(call, 'package')
    const plans = packagePlans(call)
    // Without a chosen class this only lists the choices. The code is used up by a second request
    // that names one of them.
    if (!call.body.planclassesId) return { list: plans.map(named) }
    join(
      call,
      code,
      plans.find(({ id }) => id === call.body.planclassesId),
    )
    return null
  },
  delayPlanclassesCode: (call) => {
    const code = codeAsked(call, 'extension')
    extendedBy(call.user).add(call.body.planclassesId)
    code.isUsed = true
    return null
  },

  '/cdn/data/suit/:code': ({ query, fail }) =>
    query.printing === PRINTING ? raw({ data: packages }) : fail(0, '没有这份套餐'),
})
