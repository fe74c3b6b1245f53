/**
 * Maps dialog names to functions that import the component only when called.
 */
export const taskDialogs = {
  ArtifactDialog: () => import('./dialog/ArtifactDialog.vue'),
  DiscussDialog: () => import('./DiscussDialog.vue'),
  H5CodeDialog: () => import('./dialog/H5CodeDialog.vue'),
}
