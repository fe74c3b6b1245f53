/** Screens of the personal centre by route name. */
export const screens = {
  PersonalCenter: () => import('./centre/PersonalCenter.vue'),
  BasicInfo: () => import('./profile/BasicInfo.vue'),
  EditBasicInfo: () => import('./profile/EditBasicInfo.vue'),
  Agreement: () => import('./agreement/Agreement.vue'),
}
