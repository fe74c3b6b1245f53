/** Screens of the personal centre by route name. */
export const screens = {
  Agreement: () => import('./agreement/Agreement.vue'),
}
