/** A block of the open article. Cards beside the text carry block ids too, so the page isn't searched. */
export const findBlock = (
  blockId?: string | null,
  text: Element | null = document.getElementById('text-wrap'),
) => text?.querySelector<HTMLElement>(`[data-block-id="${CSS.escape(blockId ?? '')}"]`) ?? null
