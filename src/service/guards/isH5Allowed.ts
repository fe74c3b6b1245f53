import { Notify } from 'quasar'
import { checkFileH5 } from '../api/files'
import { tellFailure } from '../http/failures'

/** Whether a simulation may open in the phone app. Says so when it may not, or when nobody knows. */
export async function isH5Allowed(simulation: Parameters<typeof checkFileH5>[0]) {
  const answer = await checkFileH5(simulation).catch(() => undefined)
  const isKnown = answer?.status === 200
  if (isKnown && answer.data.allowMobile) return true
  if (isKnown) Notify.create({ type: 'negative', message: '本虚拟仿真不支持手机端，请到电脑上打开' })
  else tellFailure(answer, '检查H5支持失败')
  return false
}
