/** Whether the page opens with the store's home. */
export const isStoreHome = () => /^(#\/?(index)?(\?.*)?)?$/.test(location.hash)
