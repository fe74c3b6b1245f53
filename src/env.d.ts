/// <reference types="vite/client" />
import 'vue'

declare module 'vue' {
  // attributes and native listeners that fall through to a component's root element
  interface AllowedComponentProps {
    id?: string
    role?: string
    title?: string
    tabindex?: number | string
    placeholder?: string
    autocomplete?: string
    inputmode?: 'numeric' | 'decimal'
    enterkeyhint?: 'search'
    onClick?: (event: MouseEvent) => unknown
    onChange?: (text: string) => unknown
  }
}
