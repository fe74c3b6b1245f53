/*
 * Turns a banner's image key into an address, falling back on `imageKey` when the small one is
 * missing or empty.
 */
import type { HomeBanner } from '@/service/api/pages'
import { getOriginalImageUrl } from '@/service/web/imageUrl'

export const findBannerPicture = ({ smallImageKey, imageKey }: HomeBanner) =>
  getOriginalImageUrl(smallImageKey || imageKey)
