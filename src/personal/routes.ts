/** Screens of the personal centre by route name. */
export const screens = {
  PersonalCenter: () => import('./centre/PersonalCenter.vue'),
  Agreement: () => import('./agreement/Agreement.vue'),
}
