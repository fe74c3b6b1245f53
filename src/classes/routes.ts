/** Screens of classes, their reports and the teaching tools by route name. */
export const screens = {
  RoomDetails: () => import('./rooms/RoomDetails.vue'),
}
