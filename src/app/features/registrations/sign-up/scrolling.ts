/** Scrolls an element to just below the top bar. */
export function scrollToElement(element: Element | null): void {
  if (!element) return;
  // Below 959 pixels, a missing element counts as height 0, which leaves 30.
  const bar = window.innerWidth >= 959 ? 125 : (document.getElementById('nav-zaldek')?.offsetHeight ?? 0) + 30;
  const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth';
  // The rectangle is relative to the viewport, so `scrollY` makes it a page position: 300 + 1000 -
  // 125 = 1175.
  window.scrollTo({ top: element.getBoundingClientRect().top + window.scrollY - bar, behavior });
}

export function scrollToTop(): void {
  window.scrollTo(0, 0);
}
