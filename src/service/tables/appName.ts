/** The site's title, as documents and the About page show it. */
export const APP_NAME = 'Zentova云教材'
