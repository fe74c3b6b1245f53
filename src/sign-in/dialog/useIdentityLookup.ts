import { ref, type Ref } from 'vue'
import { getUserTypeByPhone, type UserType } from '@/service/api/account'
import { isPhoneNumber } from '../phoneRules'

/** Who the owner of a phone number is: fixed when the number has an account, else the user's choice. */
export function useIdentityLookup(phoneNumber: Ref<string>) {
  const userType = ref<UserType | ''>('')
  const isKnownNumber = ref(false)

  /** To be called whenever the user has changed the number. */
  async function lookUpUserType() {
    const asked = phoneNumber.value
    if (!asked) userType.value = ''
    if (asked && !isPhoneNumber(asked)) return
    isKnownNumber.value = false // what was found belongs to the number before
    if (!asked) return

    const before = userType.value
    const answer = await getUserTypeByPhone({ number: asked }).catch(() => undefined)
    if (answer?.status !== 200 || phoneNumber.value !== asked) return
    const found = answer.data.userType
    if (found && found !== 'none') {
      userType.value = found
      isKnownNumber.value = true
    } else if (userType.value === before) userType.value = '' // else it was chosen meanwhile, for this number
  }
  return { userType, isKnownNumber, lookUpUserType }
}
