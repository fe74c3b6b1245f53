/** For tests of what writes or typesets: the libraries that the entry page loads on demand. */
import '@/shell/boot/pageLibraries'
