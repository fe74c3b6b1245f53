import { Notify } from 'quasar'
import { checkFileH5 } from '../api/files'

/** Whether a simulation may open in the phone app. Says so when it may not, or when nobody knows. */
export async function isH5Allowed(simulation: Parameters<typeof checkFileH5>[0]) {
  const answer = await checkFileH5(simulation).catch(() => undefined)
  const isKnown = answer?.status === 200
  if (isKnown && answer.data.allowMobile) return true
  const message = isKnown ? '本虚拟仿真不支持手机端，请到电脑上打开' : '检查H5支持失败'
  Notify.create({ type: 'negative', message })
  return false
}
