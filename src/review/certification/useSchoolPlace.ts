import { computed, shallowRef, watchEffect, type Ref } from 'vue'
import { getProvinceList, getSchoolInfo } from '@/service/api/bookstore'
import type { ApplicationForm } from './applicationForm'
import { useOptions } from '@/service/lists/useOptions'

/** Where the school of an application is: what can be chosen, and what the platform knows itself. */
export function useSchoolPlace(form: Ref<ApplicationForm>) {
  /** A municipality may come without cities: it is one. */
  const provinces = useOptions(getProvinceList, list =>
    list.map(({ name, cities }) => ({ name, cities: cities?.length ? cities : [{ name }] })),
  )
  const findCities = (province?: string) =>
    provinces.options.value.find(({ name }) => name === province)?.cities ?? []
  const cities = computed(() => findCities(form.value.province))

  /** Waits for the list of provinces. */
  const found = shallowRef<{ proviceName?: string; cityName?: string }>()
  watchEffect(() => {
    if (!found.value || !provinces.options.value.length) return
    const { proviceName = '', cityName = '' } = found.value
    found.value = undefined
    const isKnown = provinces.options.value.some(({ name }) => name === proviceName)
    Object.assign(form.value, { province: isKnown ? proviceName : '', city: isKnown ? cityName : '' })
  })

  /** It goes with the school, unless the teacher has changed it. */
  let foundAddress = ''
  /** Fills in the address of the school that was chosen. */
  async function fillSchoolInfo(name: string) {
    found.value = undefined
    if (!name) return
    const answer = await getSchoolInfo(name).catch(() => undefined)
    if (answer?.status !== 200 || form.value.school !== name) return
    const { address = '' } = answer.data
    if (address || form.value.address === foundAddress) form.value.address = foundAddress = address
    found.value = answer.data
  }

  function chooseProvince(name: string) {
    Object.assign(form.value, { province: name, city: '' })
  }
  return { provinces, cities, fillSchoolInfo, chooseProvince }
}
