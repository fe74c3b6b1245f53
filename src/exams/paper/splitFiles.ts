import { useGlobalStore } from '@/service/state/globalStore'

/** The files of an answer: pictures, by their keys, are shown; the others are there to download. */
export function splitFiles<Answer extends { fileKey?: string; fileExt?: string }>(files: Answer[]) {
  const { imgExtList } = useGlobalStore()
  const isPicture = ({ fileExt = '' }: Answer) =>
    imgExtList.includes(`.${fileExt.replace('.', '').toLowerCase()}`)
  return {
    pictures: files.filter(isPicture).map(({ fileKey = '' }) => fileKey),
    otherFiles: files.filter(file => !isPicture(file)),
  }
}
