/*
 * Turns a gallery into a Swiper carousel and reports each change of picture to the caller. It
 * passes on realIndex, which counts the pictures in their own order even while looping.
 */
import Swiper from 'swiper'
import { Autoplay, Navigation, Pagination } from 'swiper/modules'
import 'swiper/css'
import 'swiper/css/navigation'
import 'swiper/css/pagination'

/** Lets the pictures of `gallery` follow each other. Returns the way to end it. */
export function startCarousel(gallery: HTMLElement, onChange: (index: number) => void) {
  const find = (selector: string) => gallery.querySelector<HTMLElement>(selector)
  const isSingle = gallery.querySelectorAll('.swiper-slide').length < 2
  // Reduced motion stops only the automatic advance; several pictures still loop by hand.
  const isStill = isSingle || matchMedia('(prefers-reduced-motion: reduce)').matches
  const swiper = new Swiper(gallery, {
    modules: [Autoplay, Navigation, Pagination],
    slidesPerView: 1,
    spaceBetween: 30,
    loop: !isSingle,
    autoplay: isStill ? false : { delay: 5000, pauseOnMouseEnter: true },
    navigation: { nextEl: find('.swiper-button-next'), prevEl: find('.swiper-button-prev') },
    pagination: { el: find('.swiper-pagination'), clickable: true },
    on: { slideChange: ({ realIndex }) => onChange(realIndex) },
  })
  // The first argument drops the instance; the second leaves the styles that Swiper set on the
  // elements.
  return () => void swiper.destroy(true, false)
}
