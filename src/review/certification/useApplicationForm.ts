import { ref } from 'vue'
import { revealPhone } from '@/service/api/account'
import type { CertificationRequest } from '@/service/api/applications'
import { useUserStore } from '@/service/state/userStore'
import { useFormDraft } from '@/ui/forms/useFormDraft'
import { createCourse, createForm, readApplication, type ApplicationForm } from './applicationForm'
import { useSchoolPlace } from './useSchoolPlace'

/** The form of a certification, with what is known of the teacher already. */
export function useApplicationForm(getPhoto: () => string | undefined) {
  const user = useUserStore()
  const form = ref(createForm())
  const place = useSchoolPlace(form)
  const filledIn = Object.fromEntries(
    Object.entries(form.value).map(([name, value]) => [name, JSON.stringify(value)]),
  )
  /** Leaves alone what the user has changed. */
  function fillIn(known: Partial<ApplicationForm>) {
    for (const [name, value] of Object.entries(known)) {
      if (JSON.stringify(form.value[name as keyof ApplicationForm]) !== filledIn[name]) continue
      Object.assign(form.value, { [name]: value })
      filledIn[name] = JSON.stringify(value)
    }
  }

  /** Fills in the last application. The school of a scanned link counts for more than the one named there. */
  function fillInApplication(
    last: Partial<CertificationRequest>,
    { school = '', faculty = '' }: { school?: string; faculty?: string } = {},
  ) {
    const known = readApplication(last)
    const isElsewhere = !!school && school !== known.school
    const before = form.value.school
    const nowhere = isElsewhere && { province: '', city: '', address: '' } // until the school's own are known
    fillIn({ ...known, ...nowhere, ...(school && { school }), ...(faculty && { faculty }) })
    const isNew = form.value.school !== before
    if (isNew && (isElsewhere || !known.address)) void place.fillSchoolInfo(form.value.school)
  }

  async function fillInPhone() {
    const { id, phoneNumber = '' } = user.userInfo
    if (!id || !phoneNumber) return
    let fullNumber: string | undefined = phoneNumber.trim()
    if (fullNumber.includes('*')) {
      const answer = await revealPhone({ userId: String(id) }, { isTapped: false }).catch(() => undefined)
      fullNumber = answer?.status === 200 ? answer.data.phoneNumber : undefined
    }
    if (fullNumber && user.userInfo.id === id) fillIn({ phoneNumber: fullNumber })
  }

  const isChanged = (name: string) =>
    JSON.stringify(form.value[name as keyof ApplicationForm]) !== filledIn[name]

  let lastApplication: object = {}
  /** What was changed since the last application: phones end pages, above all while their camera takes the photo. */
  const draft = useFormDraft<{ changes: Partial<ApplicationForm>; photo: string }, object>(() => {
    const photo = getPhoto()
    if (photo === undefined) return
    const changes = Object.entries(form.value).filter(([name]) => name !== 'smsCode' && isChanged(name))
    return { base: lastApplication, written: { changes: Object.fromEntries(changes), photo } }
  })
  /** Brings it back where nothing was written since. Returns the photo that was there. */
  function takeDraft(last: object) {
    lastApplication = last
    const { changes = {}, photo } = draft.open('certification', 'form').findWrittenOn(last) ?? {}
    const courses = changes.courses?.map(course => ({ ...course, key: createCourse().key }))
    for (const [name, value] of Object.entries({ ...changes, ...(courses && { courses }) }))
      if (!isChanged(name)) Object.assign(form.value, { [name]: value })
    return photo
  }
  return { form, place, fillInApplication, fillInPhone, takeDraft, forgetDraft: draft.forget }
}
